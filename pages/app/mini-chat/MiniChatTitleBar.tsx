import { t } from '#pages/base/translate.ts';
import { MiniChatCloseIcon, MiniChatMaximizeIcon, MiniChatNewChatIcon } from '#pages/icons/mini-chat-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import styles from './MiniChatTitleBar.module.css';

interface MiniChatTitleBarProps {
  readonly onClose: () => void;
  readonly onOpenInMainWindow: () => void;
  readonly onNewChat: () => void;
}

export function MiniChatTitleBar({ onClose, onOpenInMainWindow, onNewChat }: MiniChatTitleBarProps) {
  return (
    <div className={styles.bar}>
      <IconButton label={t('close')} onClick={onClose}>
        <MiniChatCloseIcon />
      </IconButton>
      <div className={styles.right}>
        <IconButton tip={t('open_in_main_window')} placement="bottom" onClick={onOpenInMainWindow}>
          <MiniChatMaximizeIcon />
        </IconButton>
        <IconButton tip={t('smallwindow_btn_new_chat')} placement="bottom" onClick={onNewChat}>
          <MiniChatNewChatIcon />
        </IconButton>
      </div>
    </div>
  );
}
