import { LoginType } from '#contract/records/sign-in-codes.ts';
import { WechatIcon } from '#pages/icons/service-logos.tsx';
import { AppealModal } from './AppealModal.tsx';
import { BindPhoneModal } from './BindPhoneModal.tsx';
import { chinese } from './chinese.ts';
import { PhoneLoginForm } from './PhoneLoginForm.tsx';
import type { ChinaLoginState as Login } from './use-china-login.ts';
import { WechatCode } from './WechatCode.tsx';
import styles from './ChinaLogin.module.css';

interface ChinaLoginProps {
  readonly login: Login;
  readonly notice?: string;
  readonly onCancel: () => void;
}

/** Both ways to sign in, side by side; where there is no room, only the phone's. */
export function ChinaLogin({ login, notice, onCancel }: ChinaLoginProps) {
  return (
    <div className={styles.place}>
      <div className={styles.columns}>
        <section className={styles.scan}>
          <h2>扫码登录</h2>
          <WechatCode key={login.qrCode} onScan={(code) => void login.takeScan(code)} />
          <output className={styles.tip}>
            <WechatIcon />
            {login.isScanned ? '扫码成功' : '微信扫码登录'}
          </output>
        </section>
        <section className={styles.phone}>
          <h2>{chinese('login_phone_number_login')}</h2>
          <p className={styles.narrowOnly}>登录后免费使用完整功能</p>
          <PhoneLoginForm login={login} loginType={LoginType.LOGINTYPEPHONE} />
          <p className={styles.notice}>{notice}</p>
        </section>
      </div>
      <BindPhoneModal login={login} onCancel={onCancel} />
      <AppealModal phone={login.restrictedPhone} close={() => login.setRestrictedPhone(undefined)} />
    </div>
  );
}
