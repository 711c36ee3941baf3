/** What a page learns of its shell before its first script runs. */
export interface DesktopPlatform {
  readonly platform: string;
  readonly arch: string;
  readonly isDesktopShell: true;
  readonly buildEnv?: string;
  /** The development run mode, not the dev build environment. */
  readonly isDev: boolean;
  /** The language of the user. */
  readonly locale: string;
  /** What this build is made for; the user does not choose it. */
  readonly edition: 'global' | 'china';
  /** Origin of a service on this machine, in dev and test builds: all addresses of the service are built from it. */
  readonly serviceOrigin?: string;
}
