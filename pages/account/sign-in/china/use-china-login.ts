import { useRef, useState } from 'react';
import { LoginType } from '#contract/records/sign-in-codes.ts';
import type { SignInRecord } from '#contract/records/user.ts';
import { isApiStatusInfo } from '#pages/core/api/request-error.ts';
import { userServiceApi } from '#pages/core/api/users.ts';
import { toast } from '#pages/core/toast.ts';
import { reportFailedSignIn, reportSignIn } from '../report-sign-in.ts';
import { LoginFailReason } from '../sign-in-codes.ts';
import { chinese } from './chinese.ts';
import { ACCOUNT_RESTRICTED, isValidSmsCode, PHONE_NEEDED } from './phone-rules.ts';

const NOTHING_TYPED = { phone: '', code: '' };
const methodOf = (type: LoginType) => (type === LoginType.LOGINTYPETHIRDPART ? 'wechat' : 'mobile');

type Ask = (isWanted: () => boolean) => Promise<SignInRecord | undefined>;

export type ChinaLoginState = ReturnType<typeof useChinaLogin>;

/**
 * Signs in with a phone number or with WeChat. Nothing of it outlives the screen: the next user of the machine is another.
 * `enter` tells whether the user is in; if not, they have heard why.
 */
export function useChinaLogin(enter: (user: SignInRecord) => boolean | Promise<boolean>) {
  const [typed, setTyped] = useState(NOTHING_TYPED);
  const [isSigningIn, setIsSigningIn] = useState(false);
  const [isScanned, setIsScanned] = useState(false);
  /** Each QR code works once. */
  const [qrCode, setQrCode] = useState(1);
  const [needsPhone, setNeedsPhone] = useState(false);
  const [restrictedPhone, setRestrictedPhone] = useState<string>();
  /** Whose WeChat was scanned; it is joined to the phone number that signs in next. */
  const unionId = useRef('');
  /** An answer to an attempt that was given up, or that another one has followed, comes too late. */
  const attempt = useRef(0);

  const begin = () => {
    const own = ++attempt.current;
    return () => own === attempt.current;
  };

  const forget = () => {
    begin();
    unionId.current = '';
    setTyped(NOTHING_TYPED);
    setIsSigningIn(false);
    setIsScanned(false);
    setNeedsPhone(false);
  };

  const signIn = async (type: LoginType, ask: Ask, phone?: string) => {
    const isWanted = begin();
    setIsSigningIn(true);
    try {
      const user = await ask(isWanted);
      if (!user || !isWanted()) return;
      reportSignIn(user, { login_type: methodOf(type) });
      if (await enter(user)) toast.success(chinese('toast_login_success'));
      forget();
    } catch (error) {
      if (isWanted()) explain(error, type, phone);
    } finally {
      if (isWanted()) setIsSigningIn(false);
    }
  };

  const explain = (error: unknown, loginType: LoginType, phone?: string) => {
    const isRefused = isApiStatusInfo(error);
    reportFailedSignIn(isRefused ? LoginFailReason.SERVER_ERROR : LoginFailReason.OTHER, { loginType });
    // Of everything else the API client has told the user.
    if (!isRefused) return;
    if (error.code === PHONE_NEEDED) setNeedsPhone(true);
    else if (error.code === ACCOUNT_RESTRICTED && phone) setRestrictedPhone(phone);
    else toast.error(error.message);
  };

  return {
    typed,
    setTyped,
    isSigningIn,
    isScanned,
    qrCode,
    needsPhone,
    restrictedPhone,
    setRestrictedPhone,

    signInWithPhone: async (loginType: LoginType) => {
      const { phone, code } = typed;
      if (!code) return toast.warning(chinese('toast_login_code_required'));
      if (!isValidSmsCode(code)) return toast.warning(chinese('toast_login_code_format'));
      const request = { phone, code, unionId: unionId.current, loginType };
      return signIn(loginType, () => userServiceApi.loginByPhone(request), phone);
    },

    takeScan: async (scanCode: string) => {
      setIsScanned(true);
      const loginType = LoginType.LOGINTYPETHIRDPART;
      await signIn(loginType, async (isWanted) => {
        const { unionID } = await userServiceApi.getOpenData(scanCode);
        if (!isWanted()) return undefined;
        unionId.current = unionID;
        return userServiceApi.loginByUnionId({ unionId: unionID, loginType });
      });
      setIsScanned(false);
      setQrCode((code) => code + 1);
    },

    cancel: () => {
      forget();
      reportFailedSignIn(LoginFailReason.CANCEL, { login_type: 'mobile' });
    },
  };
}
