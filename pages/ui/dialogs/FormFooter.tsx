import { Button } from '../buttons/Button.tsx';
import styles from './FormFooter.module.css';

interface FormFooterProps {
  /** Without it only the dialog itself closes. */
  readonly cancelText?: string;
  readonly saveText: string;
  readonly isSaving: boolean;
  /** There is nothing to save yet. */
  readonly isDisabled?: boolean;
  readonly onCancel?: () => void;
  readonly onSave: () => void;
}

/** The buttons of a form in a `CustomModal`: they stay in view while the form scrolls below them. */
export function FormFooter(props: FormFooterProps) {
  return (
    <div className={styles.footer}>
      {props.cancelText && (
        <Button type="button" variant="gray" onClick={props.onCancel}>
          {props.cancelText}
        </Button>
      )}
      <Button type="button" variant="black" disabled={props.isDisabled} loading={props.isSaving} onClick={props.onSave}>
        {props.saveText}
      </Button>
    </div>
  );
}
