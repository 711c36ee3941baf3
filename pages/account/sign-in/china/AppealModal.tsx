import { useState } from 'react';
import { isApiStatusInfo } from '#pages/core/api/request-error.ts';
import { userExtraApi } from '#pages/core/api/users.ts';
import { toast } from '#pages/core/toast.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Modal } from '#pages/ui/dialogs/Modal.tsx';
import { chinese } from './chinese.ts';
import styles from './ChinaLogin.module.css';

interface AppealModalProps {
  /** The number of a restricted account. */
  readonly phone: string | undefined;
  readonly close: () => void;
}

export function AppealModal({ phone, close }: AppealModalProps) {
  const [isSending, setIsSending] = useState(false);
  const appeal = async (restricted: string) => {
    setIsSending(true);
    try {
      const { base_resp: refusal } = await userExtraApi.banUserAppeal(restricted);
      if (refusal?.status_code) {
        toast.error(refusal.status_msg || chinese('send_failed'));
        return;
      }
      toast.success(chinese('toast_appeal_success'));
      close();
    } catch (error) {
      // Of everything else the API client has told the user.
      if (isApiStatusInfo(error)) toast.error(error.message);
    } finally {
      setIsSending(false);
    }
  };
  return (
    <Modal open={phone !== undefined} size="sm" title={chinese('title_appeal_modal')} closeOnEscape onClose={close}>
      <p className={styles.appeal}>{chinese('text_appeal_modal')}</p>
      <div className={styles.choices}>
        <Button variant="gray" onClick={close}>
          {chinese('general_cancel')}
        </Button>
        <Button variant="black" loading={isSending} onClick={() => void appeal(phone ?? '')}>
          {chinese('button_appeal_confirm')}
        </Button>
      </div>
    </Modal>
  );
}
