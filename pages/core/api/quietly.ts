import type { RequestOptions } from './send-request.ts';

/** No notice tells of a failure: nobody has asked for the request, or whoever made it shows the failure elsewhere. */
export const QUIETLY: RequestOptions = { showToast: false };
