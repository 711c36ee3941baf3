import { z } from 'zod';
import { LoginType } from '#contract/records/sign-in-codes.ts';
import type { SignInRecord, UserInfo } from '#contract/records/user.ts';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post, Refusal } from '../server/operation.ts';

const RESTRICTED = 1200036;
const NO_NUMBER = 1200044;
const WRONG_CODE = 1200012;

/** Numbers that end so belong to restricted accounts. */
const isRestricted = (phone: string) => phone.endsWith('0404');

/** The ways into an account, all of them to the only one there is. */
export function signInOperations({ accounts, phones }: Cloud, userInfo: () => UserInfo): Operations {
  const signIn = (): SignInRecord => {
    const { name, email, avatarInfo, ...ids } = userInfo();
    const { accessToken } = accounts.signIn();
    return { ...ids, token: accessToken, userName: name, userMail: email, webAvatar: avatarInfo, isRegister: 0 };
  };
  const refuseRestricted = (phone: string) => {
    if (isRestricted(phone)) throw new Refusal('该账号已被限制', RESTRICTED);
  };

  return {
    '/v1/api/user/login/phone': post(
      {
        loginType: z.enum([LoginType.FIREBASE, LoginType.LOGINTYPETHIRDPART, LoginType.LOGINTYPEPHONE]),
        authToken: z.string().default(''),
        phone: z.string().default(''),
        code: z.string().default(''),
        unionId: z.string().default(''),
      },
      ({ loginType, authToken, phone, code, unionId }) => {
        if (loginType === LoginType.FIREBASE) {
          if (accounts.knowsIdentity(authToken)) return signIn();
          throw new Refusal('The identity provider does not know this sign-in', 401);
        }
        if (loginType === LoginType.LOGINTYPETHIRDPART && !phone) {
          if (phones.hasNumber(unionId)) return signIn();
          throw new Refusal('请绑定手机号', NO_NUMBER);
        }
        refuseRestricted(phone);
        if (!phones.takeCode(phone, code)) throw new Refusal('验证码错误或已失效', WRONG_CODE);
        if (unionId) phones.bindNumber(unionId);
        return signIn();
      },
      'signed',
    ),
    '/v1/api/user/login/sms/send': post(
      { phone: z.string().regex(/^1[3-9]\d{9}$/), countryCode: z.literal('+86') },
      ({ phone }) => {
        refuseRestricted(phone);
        phones.sendCode(phone);
      },
      'signed',
    ),
    '/v1/api/user/getOpenData': post(
      { code: z.string() },
      ({ code }) => {
        const scan = phones.scans.find((one) => one.code === code);
        if (!scan) throw new Refusal('二维码已失效，请重新扫码');
        return { unionID: scan.unionId, openID: `open-${scan.unionId}` };
      },
      'signed',
    ),
    '/public/app/ban_user_appeal': post({ phone: z.string().min(1) }, () => ({}), 'signed'),

    // The identity provider, as its client asks it on a machine for development.
    '/identitytoolkit.googleapis.com/v1/accounts:signInWithIdp': post(
      { postBody: z.string() },
      ({ postBody }) => {
        const googleToken = new URLSearchParams(postBody).get('id_token') ?? '';
        if (!accounts.knowsIdentity(googleToken)) {
          return Response.json({ error: { code: 400, message: 'INVALID_IDP_RESPONSE' } }, { status: 400 });
        }
        const idToken = accounts.issueIdentity({ aud: 'identity-provider' });
        const localId = userInfo().userID;
        return Response.json({
          idToken,
          refreshToken: 'refresh',
          expiresIn: '3600',
          localId,
          providerId: 'google.com',
        });
      },
      'open',
    ),
    '/identitytoolkit.googleapis.com/v1/accounts:lookup': post(
      { idToken: z.string() },
      () => Response.json({ users: [{ localId: userInfo().userID, email: userInfo().email }] }),
      'open',
    ),
  };
}
