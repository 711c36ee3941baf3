export const LoginType = {
  LOGINTYPEPHONE: '',
  LOGINTYPEANDROIDONECLICK: '1',
  LOGINTYPEIOSONECLICK: '2',
  LOGINTYPEANONYMOUS: '3',
  LOGINTYPETHIRDPART: '5',
  FIREBASE: '11',
} as const;
export type LoginType = (typeof LoginType)[keyof typeof LoginType];

export const RegisterFlag = {
  YES: 1,
  OLD_USER: 0,
} as const;
export type RegisterFlag = (typeof RegisterFlag)[keyof typeof RegisterFlag];

export const DEFAULT_COUNTRY_CODE = '+86';
