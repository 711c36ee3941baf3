import type { CheckboxRef, InputRef } from 'antd';
import { useRef, useState, type KeyboardEvent, type SyntheticEvent } from 'react';
import type { LoginType } from '#contract/records/sign-in-codes.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import { toast } from '#pages/core/toast.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Checkbox } from '#pages/ui/fields/Checkbox.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { chinese } from './chinese.ts';
import { isValidPhoneNumber, readPhoneNumber, readSmsCode } from './phone-rules.ts';
import { SmsCodeButton } from './SmsCodeButton.tsx';
import type { ChinaLoginState } from './use-china-login.ts';
import styles from './ChinaLogin.module.css';

interface PhoneLoginFormProps {
  readonly login: ChinaLoginState;
  readonly loginType: LoginType;
}

export function PhoneLoginForm({ login, loginType }: PhoneLoginFormProps) {
  const { typed, setTyped, isSigningIn } = login;
  const [checked, setChecked] = useState(false);
  const phoneField = useRef<InputRef>(null);
  const codeField = useRef<InputRef>(null);
  const agreement = useRef<CheckboxRef>(null);
  const isPhoneValid = isValidPhoneNumber(typed.phone);
  const { terms, privacy } = siteLinks();

  const submit = (event: SyntheticEvent) => {
    event.preventDefault();
    void login.signInWithPhone(loginType);
  };
  /** While the button is disabled, the browser passes Enter over in silence. */
  const tellWhatIsMissing = ({ key, nativeEvent }: KeyboardEvent) => {
    if (key !== 'Enter' || nativeEvent.isComposing) return;
    if (!isPhoneValid) {
      toast.warning(chinese('login_enter_phone_number'));
      phoneField.current?.focus();
    } else if (!checked) {
      toast.warning('请先阅读并同意用户协议与隐私政策');
      agreement.current?.focus();
    }
  };
  return (
    <form className={styles.form} onSubmit={submit}>
      <Input
        ref={phoneField}
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- nothing else is here to be done
        autoFocus
        type="tel"
        autoComplete="off"
        aria-label="手机号"
        placeholder={chinese('login_enter_phone_number')}
        value={typed.phone}
        onChange={({ target }) => setTyped({ ...typed, phone: readPhoneNumber(target.value) })}
        onKeyDown={tellWhatIsMissing}
      />
      <Input
        ref={codeField}
        inputMode="numeric"
        autoComplete="one-time-code"
        aria-label="验证码"
        placeholder="请输入验证码"
        value={typed.code}
        onChange={({ target }) => setTyped({ ...typed, code: readSmsCode(target.value) })}
        onKeyDown={tellWhatIsMissing}
        suffix={
          <SmsCodeButton
            phone={typed.phone}
            onSent={() => codeField.current?.focus()}
            onRestricted={login.setRestrictedPhone}
          />
        }
      />
      <Checkbox
        ref={agreement}
        className={styles.agreement}
        checked={checked}
        onChange={({ target }) => setChecked(target.checked)}
        onKeyDown={tellWhatIsMissing}
      >
        {chinese('login_user_agreement_privacy_protection')}&nbsp;
        <a href={terms} target="_blank" rel="noopener noreferrer">
          {chinese('login_user_agreement')}
        </a>
        &nbsp;与&nbsp;
        <a href={privacy} target="_blank" rel="noopener noreferrer">
          {chinese('login_privacy_policy')}
        </a>
      </Checkbox>
      <Button
        type="submit"
        variant="black"
        className={styles.submit}
        disabled={!isPhoneValid || !checked}
        loading={isSigningIn}
      >
        立即登录
      </Button>
    </form>
  );
}
