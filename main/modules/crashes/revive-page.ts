import { setTimeout as wait } from 'node:timers/promises';
import { app, dialog, Notification, type WebContents } from 'electron';
import { getPageLanguage } from '#main/modules/store/settings-store.ts';
import { logger } from '#main/utils/logger.ts';

const TEXTS = {
  en: {
    revived: 'A page stopped working and was loaded again.',
    question: { message: 'A page stopped working again.', buttons: ['Load Again', 'Not Now'] },
  },
  zh: {
    revived: '页面意外停止，已重新加载。',
    question: { message: '页面再次意外停止。', buttons: ['重新加载', '暂不'] },
  },
};

/** A page that fails again within this time may do so for ever. */
const REPEAT_TIME = 60_000;
/** Pages that share a process end together. */
const GATHER_TIME = 100;

const gone = new Set<WebContents>();
const revivedAt = new WeakMap<WebContents, number>();
let toldAt = -REPEAT_TIME;

/** Loads a page whose process has ended at its address again, and says so. The second time within a minute it asks first. */
export function reviveAfterCrash(page: WebContents) {
  page.on('render-process-gone', (_event, { reason, exitCode }) => {
    if (reason === 'clean-exit') return;
    logger.error(`[Shell] A page's process has ended: ${reason} (${exitCode})`);
    const isFirst = gone.size === 0;
    gone.add(page);
    if (isFirst) void revive().catch((error: unknown) => logger.error({ msg: '[Shell] Page not revived:', error }));
  });
}

async function revive() {
  await wait(GATHER_TIME);
  const pages = [...gone];
  gone.clear();
  const { revived, question } = TEXTS[getPageLanguage()];
  const now = performance.now();
  // On a busy machine the pages of one process can be reported well apart, so each has a time of its own.
  const isRepeated = (page: WebContents) => now - (revivedAt.get(page) ?? -REPEAT_TIME) < REPEAT_TIME;
  const again = pages.filter(isRepeated);
  const first = pages.filter((page) => !isRepeated(page));
  reload(first);
  if (first.length > 0 && now - toldAt >= REPEAT_TIME) {
    toldAt = now;
    new Notification({ title: app.name, body: revived }).show();
  }
  if (again.length === 0) return;
  const { response } = await dialog.showMessageBox({ type: 'warning', ...question, defaultId: 0, cancelId: 1 });
  if (response === 0) reload(again);
}

function reload(pages: readonly WebContents[]) {
  for (const page of pages) {
    if (page.isDestroyed()) continue;
    revivedAt.set(page, performance.now());
    page.reload();
  }
}
