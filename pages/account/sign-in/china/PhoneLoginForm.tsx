import type { InputRef } from 'antd';
import { useRef, useState, type SyntheticEvent } from 'react';
import type { LoginType } from '#contract/records/sign-in-codes.ts';
import { siteLinks } from '#pages/core/site-links.ts';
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
  const codeField = useRef<InputRef>(null);
  const { terms, privacy } = siteLinks();

  const submit = (event: SyntheticEvent) => {
    event.preventDefault();
    void login.signInWithPhone(loginType);
  };
  return (
    <form className={styles.form} onSubmit={submit}>
      <Input
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- nothing else is here to be done
        autoFocus
        type="tel"
        autoComplete="off"
        aria-label="手机号"
        placeholder={chinese('login_enter_phone_number')}
        value={typed.phone}
        onChange={({ target }) => setTyped({ ...typed, phone: readPhoneNumber(target.value) })}
      />
      <Input
        ref={codeField}
        inputMode="numeric"
        autoComplete="one-time-code"
        aria-label="验证码"
        placeholder="请输入验证码"
        value={typed.code}
        onChange={({ target }) => setTyped({ ...typed, code: readSmsCode(target.value) })}
        suffix={
          <SmsCodeButton
            phone={typed.phone}
            onSent={() => codeField.current?.focus()}
            onRestricted={login.setRestrictedPhone}
          />
        }
      />
      <Checkbox className={styles.agreement} checked={checked} onChange={({ target }) => setChecked(target.checked)}>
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
        disabled={!isValidPhoneNumber(typed.phone) || !checked}
        loading={isSigningIn}
      >
        立即登录
      </Button>
    </form>
  );
}
