/** How a sign-in ended, as the "login_result" event reports it. */
export const LoginResultType = { SUCCESS: 1, FAIL: 2 } as const;
export type LoginResultType = (typeof LoginResultType)[keyof typeof LoginResultType];

export const LoginFailReason = { SERVER_ERROR: 1, NO_NETWORK: 2, CANCEL: 3, OTHER: 4, OAUTH_ERROR: 5 } as const;
export type LoginFailReason = (typeof LoginFailReason)[keyof typeof LoginFailReason];
