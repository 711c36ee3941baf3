// What somebody does who wants to write at once: they press a key until its letter shows.
const { webContents } = require('electron');
const { setTimeout: sleep } = require('node:timers/promises');

const PAUSE = 15;
const hasLetter = `(() => {
  const { activeElement: field } = document;
  return Boolean(field && (field.value || (field.isContentEditable && field.textContent)));
})()`;

/** Answers when, in milliseconds since 1970, a letter showed in a page that wasn't there before. */
exports.typeLetter = async (known = []) => {
  for (;;) {
    const pages = webContents.getAllWebContents().filter((page) => !known.includes(page.id) && !page.isDestroyed());
    for (const page of pages) {
      if (await page.executeJavaScript(hasLetter).catch(() => false)) return Date.now();
      page.sendInputEvent({ type: 'char', keyCode: 'a' });
    }
    await sleep(PAUSE);
  }
};
