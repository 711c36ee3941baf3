import type { ScreenshotAnswer } from '#contract/bridge/browser.ts';
import { answerCall } from './answer-call.ts';
import type { LivePage } from './browser-controller.ts';
import type { Answer, PageCall } from './page-call.ts';
import { saveFile } from './save-file.ts';
import type { TypedTexts } from './typed-texts.ts';

const IN_BACKGROUND = 'Screenshot unavailable: App is minimized or in background. Please use DOM analysis instead.';
const NOT_CAPTURED = 'Screenshot unavailable: Failed to capture page. Please use DOM analysis instead.';
const NOTHING = { image: '', format: 'png', width: 0, height: 0 } as const;

const capture = (page: PageCall) =>
  page.send('Page.captureScreenshot').catch((error: unknown) => {
    throw /unable to capture/i.test(String(error)) ? new Error(NOT_CAPTURED) : error;
  });

/** A picture of the page, in which whatever the user has typed is covered. */
export async function takePicture(page: PageCall, typed: TypedTexts): Promise<Answer> {
  if (typed.isEmpty) return capture(page);
  const texts = await page.run('readTexts');
  const readable = typed.hideIn(texts);
  await page.run(
    'cover',
    [...texts.keys()].filter((index) => texts[index] !== readable[index]),
  );
  try {
    return await capture(page);
  } finally {
    await page.run('uncover');
  }
}

/** What the view shows, as a PNG file. */
export async function screenshot(live: LivePage, params: { file_path?: string } = {}): Promise<ScreenshotAnswer> {
  const { window, connection } = live;
  const answer = await answerCall(async () => {
    if (window.isDestroyed() || window.isMinimized() || !window.isVisible() || !window.isFocused())
      throw new Error(IN_BACKGROUND);
    const { data } = await connection.act((call) => takePicture(call, connection.typed));
    const file = Buffer.from(data, 'base64');
    // A PNG file begins with its size.
    const [width, height] = [file.readUInt32BE(16), file.readUInt32BE(20)];
    return { image: data as string, format: 'png' as const, width, height, file };
  });
  if (!answer.success) return { ...NOTHING, ...answer };
  const { file, ...picture } = answer;
  const { file_path } = params;
  const isSaved = file_path !== undefined && (await saveFile('screenshot', file_path, file));
  return { ...picture, ...(isSaved && { file_path }) };
}
