/** What the page of WeChat's QR code is told in its address. */
export interface WechatPageQuery {
  /** The address of WeChat's script. */
  readonly script: string;
  readonly appId: string;
  /** The page of the service's site to which WeChat hands the scanned code. */
  readonly scanPage: string;
}

/** What it tells the page around it. */
export type WechatPageMessage =
  | { readonly type: 'wechat:scanned'; readonly code: string }
  | { readonly type: 'wechat:failed' };
