/**
 * Takes away the marks by which sites tell an embedded browser from one that a person uses. Runs among the page's own
 * scripts and stands alone as text. `platform` is what the browser of the named system says of itself.
 */
export function hideBrowserMarks(platform: string) {
  'use strict';
  const page = window as unknown as Record<string, unknown>;
  const define = (target: object, name: string, get: () => unknown) =>
    Object.defineProperty(target, name, { get, configurable: true });
  const attempt = (act: () => void) => {
    try {
      act();
    } catch {
      // The page has made it unchangeable, and the others still count.
    }
  };
  const listOf = <Entry extends { name?: string }>(type: { prototype: object }, entries: readonly Entry[]) =>
    Object.create(type.prototype, {
      ...Object.fromEntries(entries.map((value, index) => [index, { value, enumerable: true }])),
      length: { value: entries.length },
      item: { value: (index: number) => entries[index] ?? null },
      namedItem: { value: (name: string) => entries.find((entry) => entry.name === name) ?? null },
      refresh: { value: () => {} },
    }) as object;
  const makePlugin = (name: string, filename: string, description: string) =>
    Object.create(Plugin.prototype, {
      name: { value: name },
      filename: { value: filename },
      description: { value: description },
      length: { value: 0 },
    }) as { name: string };

  define(navigator, 'webdriver', () => undefined);
  attempt(() =>
    define(navigator, 'plugins', () =>
      listOf(PluginArray, [
        makePlugin('Chrome PDF Plugin', 'internal-pdf-viewer', 'Portable Document Format'),
        makePlugin('Chrome PDF Viewer', 'mhjfbmdgcfjbbpaeojofohoefgiehjai', ''),
        makePlugin('Native Client', 'internal-nacl-plugin', ''),
      ]),
    ),
  );
  attempt(() => define(navigator, 'mimeTypes', () => listOf(MimeTypeArray, [])));
  const isOwn = (language: string) => language.slice(0, 2) === navigator.language.slice(0, 2);
  const usualLanguages = ['zh-CN', 'zh', 'en-US', 'en'];
  // The first is the one that `navigator.language` and the requests name.
  const languages = new Set([
    navigator.language,
    ...usualLanguages.filter(isOwn),
    ...usualLanguages.filter((language) => !isOwn(language)),
  ]);
  define(navigator, 'languages', () => [...languages]);
  define(navigator, 'platform', () => platform);
  define(navigator, 'hardwareConcurrency', () => 8);
  define(navigator, 'deviceMemory', () => 8);
  if (!('connection' in navigator))
    define(navigator, 'connection', () => ({
      effectiveType: '4g',
      rtt: 50,
      downlink: 10,
      saveData: false,
      onchange: null,
    }));

  attempt(() => {
    const usual = Object.getOwnPropertyDescriptor(HTMLIFrameElement.prototype, 'contentWindow')!;
    Object.defineProperty(HTMLIFrameElement.prototype, 'contentWindow', {
      configurable: true,
      get(this: HTMLIFrameElement) {
        const inner = usual.get!.call(this) as Window | null;
        attempt(() => inner && define(inner.navigator, 'webdriver', () => undefined));
        return inner;
      },
    });
  });
  if ('permissions' in navigator) {
    const { permissions } = navigator;
    const query = permissions.query.bind(permissions);
    permissions.query = (wanted) =>
      wanted.name === 'notifications'
        ? Promise.resolve({ state: Notification.permission, onchange: null } as unknown as PermissionStatus)
        : query(wanted);
  }
  if (!window.outerWidth) define(window, 'outerWidth', () => innerWidth + 16);
  if (!window.outerHeight) define(window, 'outerHeight', () => innerHeight + 88);
  for (const name of Object.getOwnPropertyNames(window))
    if (/^(cdc_|__webdriver)/.test(name)) attempt(() => delete page[name]);

  const usual = Reflect.get(Function.prototype, 'toString') as (this: unknown) => string;
  function toString(this: unknown) {
    return this === toString ? 'function toString() { [native code] }' : usual.call(this);
  }
  Function.prototype.toString = toString;
}
