import { extname } from 'node:path';
import { stat } from '#main/utils/user-files.ts';
import { resolvePlace } from './resolve-place.ts';

/** What a system starts instead of showing it; the folders among them are the programs of macOS. */
const PROGRAMS = new Set(
  (
    'exe com bat cmd msi msp msc msix msixbundle appx appxbundle appinstaller application appref-ms scr pif cpl hta chm ' +
    'vbs vbe jse ws wsf wsh ps1 psm1 lnk url scf settingcontent-ms xll reg jar jnlp ' +
    'app command tool workflow action scpt scptd applescript terminal prefpane saver mobileconfig pkg mpkg dmg ' +
    'webloc fileloc inetloc ' +
    'sh bash zsh csh fish run bin appimage desktop deb rpm'
  ).split(' '),
);
/** Windows runs these as well, everywhere else they are texts. */
const PROGRAMS_OF_WINDOWS = new Set(['js', 'py', 'pyw', 'rb', 'pl']);

/** Whether opening a file, or what a link leads to, would run it: by its extension, or, where it has none, by its mode. */
export async function isProgram(path: string, platform = process.platform): Promise<boolean> {
  const place = await resolvePlace(path);
  const extension = extname(place.replace(/[\\/. ]+$/, ''))
    .slice(1)
    .toLowerCase();
  if (PROGRAMS.has(extension)) return true;
  if (platform === 'win32') return PROGRAMS_OF_WINDOWS.has(extension);
  if (extension) return false;
  const stats = await stat(place);
  return stats.isFile() && (stats.mode & 0o111) !== 0;
}
