/**
 * What tells the web site's build from this application. The desktop client never is that build: tests set the flag,
 * and the playground has a switch for it. What stands behind it is loaded only there.
 */
export const buildFlags = { isWebBuild: false };
