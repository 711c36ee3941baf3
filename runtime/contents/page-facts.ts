/** Without the second part a page would find no brand and no platform in `navigator.userAgentData`. */
export function describeBrowser(userAgent: string) {
  const fullVersion = process.versions.chrome ?? '';
  const brand = { brand: 'Chromium', version: fullVersion.split('.')[0] };
  const machine = {
    platform: 'Linux',
    platformVersion: '',
    architecture: 'x86',
    bitness: '64',
    model: '',
    mobile: false,
  };
  return {
    userAgent,
    userAgentMetadata: { ...machine, brands: [brand], fullVersionList: [{ ...brand, version: fullVersion }] },
  };
}

/** What a sandboxed preload script finds in `process`. */
export function pageProcess() {
  const { platform, arch, pid, versions, version, env } = process;
  return { platform, arch, pid, versions, version, env, type: 'renderer', sandboxed: true, contextIsolated: true };
}
