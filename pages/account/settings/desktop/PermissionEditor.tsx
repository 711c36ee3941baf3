import type { ReactNode } from 'react';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import styles from './PermissionEditor.module.css';

/** What joins the list or leaves it. The rest of the list stays as another page may just have changed it. */
export type ListChange = { readonly add: readonly string[] } | { readonly remove: readonly string[] };

export interface PermissionListProps {
  readonly isOpen: boolean;
  readonly onClose: () => void;
  readonly value: readonly string[];
  readonly onChange: (change: ListChange) => void;
}

interface PermissionEditorProps extends Pick<PermissionListProps, 'isOpen' | 'onClose'> {
  readonly title: string;
  readonly text: string;
  /** Stands beside the text. */
  readonly action?: ReactNode;
  readonly children: ReactNode;
}

/** The frame of the dialogs in which the user edits what the agent may do unasked. */
export function PermissionEditor({ isOpen, onClose, title, text, action, children }: PermissionEditorProps) {
  return (
    <CustomModal open={isOpen} title={title} width={600} maskClosable={false} closeOnEscape onCancel={onClose}>
      <div className={styles.head}>
        <p>{text}</p>
        {action}
      </div>
      {children}
    </CustomModal>
  );
}
