import { useState } from 'react';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { switchWorkspace } from './switch-workspace.ts';
import styles from './SwitchDialog.module.css';

interface SwitchDialogProps {
  readonly isOpen: boolean;
  readonly title: string;
  readonly text: string;
  readonly button: string;
  readonly workspaceId: number;
  readonly onSwitched: () => void;
  /** Without it the dialog closes only by switching. */
  readonly onCancel?: () => void;
}

/** News about a team, with one button that leads to a workspace. While that fails the dialog stays. */
export function SwitchDialog(props: SwitchDialogProps) {
  const [isSwitching, setIsSwitching] = useState(false);
  const go = async () => {
    if (isSwitching) return;
    setIsSwitching(true);
    const outcome = await switchWorkspace(props.workspaceId);
    setIsSwitching(false);
    if (outcome === 'switched') props.onSwitched();
  };

  return (
    <CustomModal
      open={props.isOpen}
      title={props.title}
      width={476}
      closeOnEscape
      onCancel={props.onCancel ?? (() => void go())}
    >
      <p className={styles.text}>{props.text}</p>
      <Button variant="black" className={styles.button} loading={isSwitching} onClick={() => void go()}>
        {props.button}
      </Button>
    </CustomModal>
  );
}
