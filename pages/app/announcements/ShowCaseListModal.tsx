import { smallerPicture } from '#pages/base/addresses/web-address.ts';
import { useChatSocket } from '#pages/chat/sending/use-chat-socket.ts';
import { isLoggedIn } from '#pages/core/sign-in/is-logged-in.ts';
import { openLogin } from '#pages/core/sign-in/open-login.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { editModeActions } from '#pages/core/store/slices/edit-mode-slice.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import styles from './ShowCaseListModal.module.css';

/** Examples of what the agent can do; the chosen one is sent as a task. */
export default function ShowCaseListModal({ isOpen, close }: DialogProps<'showCases'>) {
  const dispatch = useAppDispatch();
  const list = useAppSelector(({ global }) => global.agentConfig?.show_cases_list_modal);
  const { sendMessage } = useChatSocket({ autoConnect: false });

  const pick = (prompt: string) => {
    close();
    if (!isLoggedIn()) {
      openLogin();
      return;
    }
    void sendMessage(prompt);
    dispatch(editModeActions.setWebEditModeOpen(false));
    dispatch(globalActions.setSelectedChatScene(undefined));
    dispatch(globalActions.setShowCaseModal(false));
  };
  return (
    <CustomModal open={isOpen} title={list?.title} width={860} maxHeight="90%" closeOnEscape onCancel={close}>
      <p className={styles.description}>{list?.description}</p>
      <ul className={styles.grid}>
        {list?.cases_list?.map(({ src, prompt }) => (
          <li key={`${src} ${prompt}`} className={styles.case}>
            <img className={styles.picture} src={smallerPicture(src, 490)} alt="" />
            <p className={styles.prompt}>{prompt}</p>
            <Button
              variant="grayOutline"
              className={styles.button}
              aria-label={`${list.btn_text}: ${prompt}`}
              onClick={() => pick(prompt)}
            >
              {list.btn_text}
            </Button>
          </li>
        ))}
      </ul>
    </CustomModal>
  );
}
