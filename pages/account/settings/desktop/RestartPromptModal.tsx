import type { InterfaceLanguage } from '#contract/records/settings.ts';
import { type TextKey, tIn } from '#pages/base/translate.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import styles from './RestartPromptModal.module.css';

interface RestartPromptModalProps {
  readonly open: boolean;
  /** The page's own without it. Its texts are there already. */
  readonly language?: InterfaceLanguage;
  readonly onClose: () => void;
}

export function RestartPromptModal({ open, language, onClose }: RestartPromptModalProps) {
  const say = (key: TextKey) => tIn(language, key);

  return (
    <CustomModal
      open={open}
      title={say('restart_required')}
      size="sm"
      showCloseBtn={false}
      closeOnEscape
      onCancel={onClose}
    >
      <p className={styles.text}>{say('restart_required_desc')}</p>
      <div className={styles.buttons}>
        <Button variant="gray" onClick={onClose}>
          {say('restart_later')}
        </Button>
        <Button variant="black" onClick={() => void desktopAPI.relaunch()}>
          {say('restart_now')}
        </Button>
      </div>
    </CustomModal>
  );
}
