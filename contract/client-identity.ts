/** How this client names itself to the service, in every request, event and heartbeat. */
export const APP_ID = '3001';
export const APP_NAME = 'Orbisk Agent';
export const VERSION_CODE = '22201';
export const BIZ_ID = 3;
export const DESKTOP_VERSION = '3.0.6';
