import type { BuildSettings } from '#contract/build-settings.ts';

/**
 * For pages that hold the bridge: only scripts that were built with them run. Styles, pictures and frames stay free, as
 * messages and viewers show what they are given.
 */
const APP_POLICY = "script-src 'self' 'wasm-unsafe-eval'; object-src 'none'; base-uri 'none'; form-action 'none'";

/**
 * These show documents of others, and share our origin: nothing in a document may run, and only slides may speak to the
 * world.
 */
const DOCUMENT_POLICIES: Readonly<Record<string, string>> = {
  // Each slide says where its addresses begin.
  'ppt/interact/index.html': "script-src 'self' 'wasm-unsafe-eval'; object-src 'none'; form-action 'none'",
  'docx/index.html': [
    "default-src 'none'; base-uri 'none'; form-action 'none'",
    "script-src 'self'",
    "style-src 'self' 'unsafe-inline'",
    'img-src blob: data:',
    'font-src blob: data:',
    'connect-src blob:',
  ].join('; '),
  'pdf/web/viewer.html': [
    "default-src 'none'; base-uri 'none'; form-action 'none'",
    "script-src 'self' 'wasm-unsafe-eval'",
    "worker-src 'self'",
    "style-src 'self' 'unsafe-inline'",
    "img-src 'self' blob: data:",
    "font-src 'self' blob: data:",
    "connect-src 'self' blob:",
  ].join('; '),
};

/** Beside its script, Entri's dialog and what it asks come from several hosts. */
const ENTRI_HOSTS = 'https://*.goentri.com';

/** Each page on the host for scripts of other makers has those of its maker, and what they need. */
const VENDOR_POLICIES: Readonly<Record<string, (settings: BuildSettings) => readonly string[]>> = {
  'vendors/wechat.html': ({ wechatOrigin, wechatScriptOrigin, wechatScanOrigin }) => [
    `script-src 'self' ${wechatScriptOrigin}`,
    `frame-src ${wechatOrigin} ${wechatScanOrigin}`,
    "style-src 'unsafe-inline'",
  ],
  'vendors/entri.html': ({ entriOrigin }) => [
    `script-src 'self' ${entriOrigin}`,
    `frame-src ${entriOrigin} ${ENTRI_HOSTS}`,
    `connect-src ${entriOrigin} ${ENTRI_HOSTS}`,
    `style-src 'unsafe-inline' ${ENTRI_HOSTS}`,
    'img-src https: data:',
    'font-src https: data:',
  ],
};

const withSlashes = (path: string) => path.replaceAll('\\', '/');

/** The content policy of a built file, by its path below the folder of the pages. */
export const contentPolicyOf = (path: string): string => DOCUMENT_POLICIES[withSlashes(path)] ?? APP_POLICY;

/** The same on the host for scripts of other makers, where any other page can do nothing. */
export const vendorPolicyOf = (path: string, settings: BuildSettings): string =>
  ["default-src 'none'", ...(VENDOR_POLICIES[withSlashes(path)]?.(settings) ?? [])].join('; ');
