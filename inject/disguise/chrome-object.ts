/** The object that desktop browsers of this engine show to pages, and an embedded one lacks. Stands alone as text. */
export function defineChromeObject() {
  const names = (...values: string[]) => Object.fromEntries(values.map((value) => [value.toUpperCase(), value]));
  const architectures = { ARM: 'arm', MIPS: 'mips', MIPS64: 'mips64', X86_32: 'x86-32', X86_64: 'x86-64' };
  const seconds = () => Date.now() / 1000;

  const members = {
    app: {
      InstallState: names('disabled', 'installed', 'not_installed'),
      RunningState: names('cannot_run', 'ready_to_run', 'running'),
      getDetails: () => null,
      getIsInstalled: () => false,
      installState: (callback?: (state: string) => void) => callback?.('not_installed'),
      isInstalled: false,
      runningState: () => 'cannot_run',
    },
    csi: () => ({ startE: Date.now(), onloadT: Date.now(), pageT: Math.random() * 1000, tran: 15 }),
    loadTimes: () => ({
      commitLoadTime: seconds(),
      connectionInfo: 'h2',
      finishDocumentLoadTime: seconds(),
      finishLoadTime: seconds(),
      firstPaintAfterLoadTime: 0,
      firstPaintTime: seconds(),
      navigationType: 'Other',
      npnNegotiatedProtocol: 'h2',
      requestTime: seconds() - 0.1,
      startLoadTime: seconds(),
      wasAlternateProtocolAvailable: false,
      wasFetchedViaSpdy: true,
      wasNpnNegotiated: true,
    }),
    runtime: {
      OnInstalledReason: names('chrome_update', 'install', 'shared_module_update', 'update'),
      OnRestartRequiredReason: names('app_update', 'os_update', 'periodic'),
      PlatformArch: { ...architectures, ARM64: 'arm64' },
      PlatformNaclArch: architectures,
      PlatformOs: names('android', 'cros', 'linux', 'mac', 'openbsd', 'win'),
      RequestUpdateCheckStatus: names('no_update', 'throttled', 'update_available'),
      connect: () => ({ onDisconnect: { addListener: () => {} } }),
      id: undefined,
      sendMessage: () => {},
    },
  };
  const page = window as unknown as { chrome?: Record<string, unknown> };
  const chrome = (page.chrome ??= {});
  for (const [name, value] of Object.entries(members)) if (!(name in chrome)) chrome[name] = value;
}
