import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const shown = vi.hoisted(() => ({ dialogs: [] as string[], answer: 0 }));
vi.mock('electron', () => ({
  app: { getVersion: () => '1.0.0' },
  dialog: {
    showMessageBox: async (_window: unknown, { title }: { title: string }) => {
      shown.dialogs.push(title);
      return { response: shown.answer };
    },
  },
}));

const { UpdateFlow } = await import('./update-flow.ts');
const { getUpdateTexts } = await import('./update-texts.ts');

type Feed = 'nothing' | 'update' | Error;

/** An auto-updater that notifies as the real one does, over a list of answers of the feed. */
function start(...feed: Feed[]) {
  const events: string[] = [];
  const page = {
    isDestroyed: () => false,
    send: (_channel: string, { status }: { status: string }) => events.push(status),
  };
  const window = { webContents: page, setProgressBar: () => {} };
  const checks = { count: 0 };
  const finishDownload = async () => {
    await flow.onDownloaded({ version: '2.0.0' });
    return ['/update'];
  };
  const engine = {
    autoDownload: true,
    checkForUpdates: async () => {
      checks.count += 1;
      flow.onChecking();
      const answer = feed.shift() ?? 'nothing';
      if (answer instanceof Error) {
        void flow.onError(answer);
        throw answer;
      }
      const updateInfo = { version: answer === 'update' ? '2.0.0' : '1.0.0' };
      void (answer === 'update' ? flow.onAvailable(updateInfo) : flow.onNotAvailable(updateInfo));
      return { updateInfo, downloadPromise: answer === 'update' && engine.autoDownload ? finishDownload() : null };
    },
    downloadUpdate: vi.fn(finishDownload),
    quitAndInstall: vi.fn(),
  };
  const flow = new UpdateFlow(
    engine as never,
    getUpdateTexts('en'),
    () => window as never,
    () => true,
  );
  return { flow, engine, events, checks };
}

beforeEach(() => {
  vi.useFakeTimers();
  shown.dialogs = [];
  shown.answer = 0;
});
afterEach(() => vi.useRealTimers());

const brokenStream = () => new Error('net::ERR_HTTP2_PROTOCOL_ERROR');

const cases: [check: string, mode: 'silent' | 'default', feed: Feed, dialogs: string[]][] = [
  ['checkAtStart', 'silent', 'update', []],
  ['checkAtStart', 'silent', 'nothing', []],
  ['checkAtStart', 'silent', new Error('404'), []],
  ['checkForUser', 'silent', 'update', ['Update Available', 'Update Ready']],
  ['checkForUser', 'silent', 'nothing', ['No Updates']],
  ['checkForUser', 'silent', new Error('404'), ['Update Error']],
  ['checkForPage', 'silent', 'update', []],
  ['checkForPage', 'silent', 'nothing', ['No Updates']],
  ['checkForPage', 'silent', new Error('404'), []],
  ['checkAtStart', 'default', 'update', ['Update Available', 'Update Ready']],
  ['checkAtStart', 'default', 'nothing', []],
  ['checkAtStart', 'default', new Error('404'), ['Update Error']],
];
for (const [check, mode, feed, dialogs] of cases) {
  test(`${check}, ${mode} mode, ${String(feed)}: ${dialogs.join(', ') || 'no dialog'}`, async () => {
    const { flow, engine } = start(feed);
    flow.setUpdateMode(mode);
    await flow[check as 'checkAtStart']();
    await vi.runAllTimersAsync();
    expect(shown.dialogs).toEqual(dialogs);
    expect(engine.quitAndInstall).toHaveBeenCalledTimes(dialogs.includes('Update Ready') ? 1 : 0);
  });
}

test('in default mode nothing is downloaded after "Later"', async () => {
  shown.answer = 1;
  const { flow, engine } = start('update');
  flow.setUpdateMode('default');
  await flow.checkForPage();
  await vi.runAllTimersAsync();
  expect(engine.downloadUpdate).not.toHaveBeenCalled();
  expect(flow.isUpdateDownloaded).toBe(false);
});

test('a broken stream is tried again after 2, 4 and 6 seconds and reported once', async () => {
  const { flow, events, checks } = start(brokenStream(), brokenStream(), brokenStream(), brokenStream());
  await flow.checkAtStart();
  for (const [time, count] of [
    [1999, 1],
    [1, 2],
    [4000, 3],
    [6000, 4],
    [60_000, 4],
  ] as const) {
    await vi.advanceTimersByTimeAsync(time);
    expect(checks.count).toBe(count);
  }
  expect(events.filter((status) => status === 'error')).toHaveLength(1);
  expect(shown.dialogs).toEqual([]);
});

test('a retry of the check at start stays as quiet as the check', async () => {
  const { flow, checks } = start(brokenStream(), 'nothing');
  await flow.checkAtStart();
  await vi.runAllTimersAsync();
  expect(checks.count).toBe(2);
  expect(shown.dialogs).toEqual([]);
});
