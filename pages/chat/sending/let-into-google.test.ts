import { expect, test, vi } from 'vitest';
import { authBridge, type GoogleTokenResult } from '#contract/bridge/auth.ts';
import type { GoogleApi } from '#contract/records/google-token.ts';
import { saveGoogleToken } from '#pages/core/google-tokens.ts';
import { changeUserExtraInfo } from '#pages/core/store/slices/user-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { letIntoGoogle } from './let-into-google.ts';

const CONNECTORS = ['orbisk_gmail', 'orbisk_google_drive'];

test('nothing but the renewal waits for a silent Google, and what it says late is told', async () => {
  const { service, shell } = await openSessionPage();
  const answers = [Promise.withResolvers<GoogleTokenResult>(), Promise.withResolvers<GoogleTokenResult>()];
  const asked: GoogleApi[] = [];
  shell.answer(authBridge, {
    googleApiOAuth: (_caller, { api }) => answers[asked.push(api) - 1]?.promise ?? { success: false, error: '' },
  });
  for (const api of ['gmail', 'drive'] as const) {
    await saveGoogleToken(api, { access_token: api, expires_at: 0 } as Parameters<typeof saveGoogleToken>[1]);
  }
  const warn = vi.spyOn(toast, 'warning').mockReturnValue();

  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const sending = letIntoGoogle(CONNECTORS);
  await vi.waitUntil(() => asked.length === 1);
  expect(await changeUserExtraInfo('supabase_config_list', () => [])).toBe(true);
  await vi.advanceTimersByTimeAsync(4000);
  vi.useRealTimers();
  await sending;

  answers[0]?.resolve({ success: false, error: 'interaction_required' });
  await vi.waitUntil(() => asked.length === 2);
  answers[1]?.resolve({ success: false, error: 'login_required' });
  await vi.waitUntil(() => warn.mock.calls.length > 0);
  expect(warn.mock.calls[0]?.[0]).toContain('orbisk_gmail, orbisk_google_drive');
  await service.close();
});
