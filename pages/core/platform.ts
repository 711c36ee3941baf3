export const Platform = { MAC: 'darwin', WINDOWS: 'win32', LINUX: 'linux' } as const;

export const isMac = (): boolean => desktopPlatform.platform === Platform.MAC;
export const isChinaEdition = (): boolean => desktopPlatform.edition === 'china';
export const isWindows = (): boolean => desktopPlatform.platform === Platform.WINDOWS;

/** Height of the strip with the window's buttons, and the width that the buttons take of it; pixels. */
export const TITLE_BAR_HEIGHT = 40;
export const titleBarControlWidth = (): number => (isMac() ? 86 : 140);
