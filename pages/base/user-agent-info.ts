const BROWSERS: readonly [marks: readonly string[], name: string][] = [
  [['micromessenger'], 'wechat'],
  [['feishu'], 'feishu'],
  [['dingtalk'], 'dingtalk'],
  [['wxwork'], 'workweixin'],
  [['mqqbrowser'], 'qqbrowser'],
  [['qq'], 'qq'],
  [['opera', 'opr'], 'opera'],
  [['edg'], 'edge'],
  [['chrome'], 'chrome'],
  [['safari'], 'safari'],
  [['firefox'], 'firefox'],
  [['msie', 'rv:'], 'ie'],
];

/** The service's names for systems: it counts Linux desktops among the phones. */
const SYSTEMS: readonly [marks: readonly string[], name: string][] = [
  [['android', 'linux', 'iphone', 'ipad'], 'h5'],
  [['windows phone'], 'Windows Phone'],
  [['mac'], 'Mac'],
  [['windows'], 'Windows'],
];

/** What a user agent tells; `osName` and `browserName` go to the service with every request. */
export function readUserAgent(userAgent: string, hasTouchEvents = false) {
  const text = userAgent.toLowerCase();
  const has = (...marks: readonly string[]) => marks.some((mark) => text.includes(mark));
  const nameIn = (table: typeof BROWSERS) => table.find(([marks]) => has(...marks))?.[1];

  const isSafari = has('safari') && !has('chrome', 'android', 'feishu');
  const isIPhone = has('iphone', 'ipod', 'ios');
  const isIPadAsDesktop = isSafari && !isIPhone && hasTouchEvents;
  return {
    osName: nameIn(SYSTEMS) ?? 'h5',
    browserName: nameIn(BROWSERS) ?? 'unknown',
    isSafari,
    isWindowsUserAgent: has('win32', 'wow32', 'win64', 'wow64'),
    isAndroid: has('android', 'adr'),
    isIOS: isIPhone || has('ipad') || isIPadAsDesktop,
    isMobileUserAgent: has('android', 'webos', 'iphone', 'ipod', 'ipad', 'blackberry', 'harmonyos') || isIPadAsDesktop,
  } as const;
}

export const userAgentInfo = readUserAgent(navigator.userAgent, 'ontouchend' in globalThis);
