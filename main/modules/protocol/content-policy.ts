/**
 * For pages that hold the bridge: only scripts that were built with them run. Styles, pictures and frames stay free, as
 * messages and viewers show what they are given.
 */
export const CONTENT_POLICY = "script-src 'self' 'wasm-unsafe-eval'; object-src 'none'";
