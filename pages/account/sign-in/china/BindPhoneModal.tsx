import { LoginType } from '#contract/records/sign-in-codes.ts';
import { Modal } from '#pages/ui/dialogs/Modal.tsx';
import { PhoneLoginForm } from './PhoneLoginForm.tsx';
import type { ChinaLoginState } from './use-china-login.ts';

interface BindPhoneModalProps {
  readonly login: ChinaLoginState;
  readonly onCancel: () => void;
}

/** For a WeChat account that has no phone number yet. */
export function BindPhoneModal({ login, onCancel }: BindPhoneModalProps) {
  return (
    <Modal open={login.needsPhone} size="sm" title="绑定手机号" closeOnEscape onClose={onCancel}>
      <PhoneLoginForm login={login} loginType={LoginType.LOGINTYPETHIRDPART} />
    </Modal>
  );
}
