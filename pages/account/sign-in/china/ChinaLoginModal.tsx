import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { Modal } from '#pages/ui/dialogs/Modal.tsx';
import { enterPage } from '../enter-page.ts';
import { useCloseWhenSignedIn } from '../use-close-when-signed-in.ts';
import { ChinaLogin } from './ChinaLogin.tsx';
import { useChinaLogin } from './use-china-login.ts';
import styles from './ChinaLogin.module.css';

/** Signs in without leaving the page. */
export default function ChinaLoginModal({ isOpen, close }: DialogProps<'signIn'>) {
  const login = useChinaLogin((user) => {
    close();
    enterPage(user);
    return true;
  });
  useCloseWhenSignedIn(isOpen, close);

  const cancel = () => {
    login.cancel();
    close();
  };
  const hasTyped = Boolean(login.typed.phone || login.typed.code);
  return (
    <Modal
      open={isOpen}
      size="lg"
      label="登录"
      className={styles.modal}
      closeOnEscape
      onClose={cancel}
      onClickMask={hasTyped ? undefined : cancel}
    >
      <ChinaLogin login={login} notice="根据您所在的访问地区，为您定位至 Agent 国内站点" onCancel={cancel} />
    </Modal>
  );
}
