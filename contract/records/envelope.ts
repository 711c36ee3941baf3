/** Every answer of the agent API; `status_code` 0 is success. */
export interface ApiEnvelope {
  base_resp?: { status_code: number; status_msg: string };
}
/** The status record of the user service; `code` 0 is success. */
export interface ApiStatusInfo {
  code: number;
  message: string;
  serviceTime?: number;
  [field: string]: unknown;
}
/** The `code` that says that the session is over. */
export const SIGN_IN_NEEDED = 1000048;
export interface UserServiceAnswer<Data> {
  statusInfo?: ApiStatusInfo;
  data: Data;
}
