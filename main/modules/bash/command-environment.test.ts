import { expect, test, vi } from 'vitest';
import { getCommandEnvironment } from './command-environment.ts';

test('a command sees nothing of the AppImage that the application runs from', () => {
  const folder = '/tmp/.mount_OrbiskX1';
  const settings = {
    APPDIR: folder,
    APPIMAGE: '/home/u/Orbisk.AppImage',
    ARGV0: './Orbisk.AppImage',
    OWD: '/home/u',
    PATH: `${folder}:${folder}/usr/sbin:/usr/local/bin:/usr/bin`,
    LD_LIBRARY_PATH: `${folder}/usr/lib:`,
    XDG_DATA_DIRS: `${folder}/usr/share/:/usr/share`,
    NOTES: '/tmp/.mount_OrbiskX10/notes::',
  };
  for (const [name, value] of Object.entries(settings)) vi.stubEnv(name, value);
  const environment = getCommandEnvironment();
  expect(Object.fromEntries(Object.keys(settings).map((name) => [name, environment[name]]))).toEqual({
    PATH: '/usr/local/bin:/usr/bin',
    XDG_DATA_DIRS: '/usr/share',
    NOTES: '/tmp/.mount_OrbiskX10/notes::',
  });
  vi.stubEnv('APPIMAGE', undefined);
  expect(getCommandEnvironment()).toMatchObject({ APPDIR: folder, PATH: settings.PATH });
});

test('on macOS commands write more than ASCII, also when the application was started from the Dock', () => {
  Object.defineProperty(process, 'platform', { value: 'darwin' });
  vi.stubEnv('LANG', undefined);
  expect(getCommandEnvironment().LANG).toBe('en_US.UTF-8');
  vi.stubEnv('LANG', 'de_DE.UTF-8');
  expect(getCommandEnvironment().LANG).toBe('de_DE.UTF-8');
});
