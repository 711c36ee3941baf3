import { resolve } from 'node:path';
import { Application } from '../testing/application.ts';
import { type Measurement, ratio } from './measurement.ts';

const TYPIST = resolve('bench/start/type-letter.cjs');
type Typist = { readonly typeLetter: (known: readonly number[]) => Promise<number> };

/** Milliseconds from the click on "New tab" until a typed letter shows there. */
async function writeInNewTab(application: Application): Promise<number> {
  const strip = await application.page('/main');
  const button = strip.getByRole('button', { name: 'New tab' });
  const known = await application.electron.evaluate(({ webContents }) =>
    webContents.getAllWebContents().map(({ id }) => id),
  );
  const typed = application.electron.evaluate(
    (_electron, [typist, pages]) =>
      (process.getBuiltinModule('module').createRequire(typist)(typist) as Typist).typeLetter(pages),
    [TYPIST, known] as const,
  );
  const begin = Date.now();
  await button.dispatchEvent('click');
  return (await typed) - begin;
}

/** The same in a view with nothing but an empty field. */
const writeInBareView = ({ electron }: Application) =>
  electron.evaluate(
    async ({ BrowserWindow, WebContentsView, webContents }, [typist, file]) => {
      const known = webContents.getAllWebContents().map(({ id }) => id);
      const begin = Date.now();
      const view = new WebContentsView();
      view.setBounds({ x: 0, y: 0, width: 800, height: 600 });
      const window = BrowserWindow.getAllWindows()[0];
      window?.contentView.addChildView(view);
      void view.webContents.loadFile(file);
      const end = await (process.getBuiltinModule('module').createRequire(typist)(typist) as Typist).typeLetter(known);
      window?.contentView.removeChildView(view);
      view.webContents.close();
      return end - begin;
    },
    [TYPIST, resolve('bench/start/field.html')] as const,
  );

async function compareTabs(): Promise<number> {
  const application = await Application.create();
  try {
    application.signIn();
    await application.start();
    await application.page('/');
    return await ratio(
      () => writeInNewTab(application),
      () => writeInBareView(application),
      5,
    );
  } finally {
    await application.close();
  }
}

export const measurements: readonly Measurement[] = [
  { name: 'new tab until a typed letter shows, against a bare view', goal: 2.2, unit: 'times', run: compareTabs },
];
