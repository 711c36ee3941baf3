import { useEffect, useState } from 'react';
import { isApiStatusInfo } from '#pages/core/api/request-error.ts';
import { userServiceApi } from '#pages/core/api/users.ts';
import { toast } from '#pages/core/toast.ts';
import { chinese } from './chinese.ts';
import { ACCOUNT_RESTRICTED, isValidPhoneNumber } from './phone-rules.ts';
import styles from './ChinaLogin.module.css';

const WAIT_SECONDS = 60;

interface SmsCodeButtonProps {
  readonly phone: string;
  readonly onSent: () => void;
  readonly onRestricted: (phone: string) => void;
}

/** Has a code sent to the phone, once a minute. */
export function SmsCodeButton({ phone, onSent, onRestricted }: SmsCodeButtonProps) {
  const [isSending, setIsSending] = useState(false);
  const [secondsLeft, startCounting] = useCountdown();

  const send = async () => {
    setIsSending(true);
    try {
      await userServiceApi.sendSmsCode({ phone });
      startCounting(WAIT_SECONDS);
      toast.success(chinese('toast_verification_code_sent'));
      onSent();
    } catch (error) {
      // Of everything else the API client has told the user.
      if (!isApiStatusInfo(error)) return;
      if (error.code === ACCOUNT_RESTRICTED) onRestricted(phone);
      else toast.error(error.message);
    } finally {
      setIsSending(false);
    }
  };
  const isCounting = secondsLeft !== undefined;
  return (
    <button
      type="button"
      className={styles.smsCode}
      disabled={isCounting || isSending || !isValidPhoneNumber(phone)}
      onClick={() => void send()}
    >
      {isCounting ? `${chinese('verification_code_resend')}   ${secondsLeft}s` : chinese('login_get_verification_code')}
    </button>
  );
}

/** The seconds that are left, down to 0 and including it; a machine that has slept counts on where the clock stands. */
function useCountdown(): [secondsLeft: number | undefined, start: (seconds: number) => void] {
  const [end, setEnd] = useState<number>();
  const [now, setNow] = useState(0);
  useEffect(() => {
    if (end === undefined) return;
    const timer = setInterval(() => {
      if (Date.now() >= end + 1000) setEnd(undefined);
      setNow(Date.now());
    }, 1000);
    return () => clearInterval(timer);
  }, [end]);

  const start = (seconds: number) => {
    setNow(Date.now());
    setEnd(Date.now() + seconds * 1000);
  };
  return [end === undefined ? undefined : Math.max(0, Math.round((end - now) / 1000)), start];
}
