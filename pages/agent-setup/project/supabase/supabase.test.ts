import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { authBridge } from '#contract/bridge/auth.ts';
import { windowBridge } from '#contract/bridge/window.ts';
import { changeUserExtraInfo } from '#pages/core/store/slices/user-slice.ts';
import { toast } from '#pages/core/toast.ts';
import type { Service } from '#service/start-service.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { connectSupabase } from './connect-supabase.ts';
import { createProject } from './create-in-supabase.ts';
import { getValidAccessToken, knownEntries } from './supabase-grants.ts';
import { autoSync } from './sync-supabase.ts';

/** Seconds: enough to read the account, and no longer. */
const EXPIRING = 20;

let service: Service;
/** What the provider's window answers. */
let signIn: (state: string) => { code?: string; state?: string; error?: string };
let windows: number;
/** In the system's browser. */
let opened: string[];
const said = vi.fn<(text: string) => void>();

const names = () => knownEntries().map((entry) => `${entry.organization_name}: ${entry.project_name}`);
const organization = () => knownEntries()[0]?.organization_id ?? '';
const refreshes = () => service.requests.filter(({ path }) => path.endsWith('refresh_token')).length;

beforeEach(async () => {
  const page = await openSessionPage();
  ({ service } = page);
  said.mockClear();
  windows = 0;
  opened = [];
  signIn = (state) => ({ code: service.cloud.supabase.issueCode(), state });
  for (const kind of ['success', 'error', 'warning', 'info', 'loading'] as const) {
    vi.spyOn(toast, kind).mockImplementation((text) => said(text));
  }
  page.shell.answer(windowBridge, {
    openExternal: (_caller, address) => {
      opened.push(address);
      return { success: true };
    },
  });
  page.shell.answer(authBridge, {
    supabaseOAuth: (_caller, { authUrl }) => {
      windows += 1;
      const { error, code = '', state } = signIn(new URL(authUrl).searchParams.get('state') ?? '');
      return error ? { success: false, error } : { success: true, code, state };
    },
  });
});
afterEach(() => service.close());

test('a sign-in brings all projects; one that was not begun here, or was closed, brings nothing', async () => {
  signIn = () => ({ code: service.cloud.supabase.issueCode(), state: 'of somebody else' });
  expect(await connectSupabase()).toBe(false);
  expect(said).toHaveBeenLastCalledWith('Supabase authorization failed: The answer belongs to another sign-in');
  signIn = () => ({ error: 'cancelled' });
  said.mockClear();
  expect(await connectSupabase()).toBe(false);
  expect(said).not.toHaveBeenCalled();
  expect(knownEntries()).toEqual([]);

  signIn = (state) => ({ code: service.cloud.supabase.issueCode(), state });
  service.plan({ path: 'set_user_extra_info', trouble: { status_code: 7, status_msg: 'No' } });
  expect(await connectSupabase()).toBe(false);
  expect(said.mock.calls.flat()).not.toContain('Supabase connection successful');
  expect(await connectSupabase()).toBe(true);
  expect(names()).toEqual(['Robin Reed: Boats', 'Harbour Lab: Old tides', 'Harbour Lab: Ferry times']);
});

test('an expired token is renewed once for all that came with it, whoever asks', async () => {
  service.cloud.supabase.tokenLife = EXPIRING;
  await connectSupabase();
  const before = knownEntries();
  service.cloud.supabase.tokenLife = 3600;
  const [one, other] = await Promise.all(
    [before[0], before[2]].map((entry) => getValidAccessToken(entry?.organization_id ?? '')),
  );
  expect([one, refreshes()]).toEqual([other, 1]);
  expect(new Set(knownEntries().map((entry) => entry.access_token))).toEqual(new Set([one]));
  expect(() => service.cloud.supabase.check(one ?? '')).not.toThrow();
});

test('projects go only when the provider refuses their token, and a new sign-in brings them back', async () => {
  service.cloud.supabase.tokenLife = EXPIRING;
  await connectSupabase();
  const before = knownEntries();
  service.plan({ path: 'refresh_token', trouble: 500 });
  expect(await getValidAccessToken(organization())).toBeUndefined();
  expect([knownEntries(), windows]).toEqual([before, 1]);
  expect(said).toHaveBeenLastCalledWith('The service has a problem. Please try again later.');

  service.cloud.supabase.revoke();
  service.cloud.supabase.tokenLife = 3600;
  expect(await getValidAccessToken(organization())).toBe(knownEntries()[0]?.access_token);
  expect([names().length, windows]).toEqual([3, 2]);
});

test('an expired token that nothing renews leads to the sign-in', async () => {
  service.cloud.supabase.tokenLife = EXPIRING;
  await connectSupabase();
  await changeUserExtraInfo('supabase_config_list', (entries = []) =>
    entries.map((entry) => ({ ...entry, refresh_token: '' })),
  );
  service.cloud.supabase.tokenLife = 3600;
  service.plan({ path: 'refresh_token', trouble: 400 });
  expect(await getValidAccessToken(organization())).toBe(knownEntries()[0]?.access_token);
  expect([names().length, windows, refreshes()]).toEqual([3, 2, 0]);
});

test('without a network an expired token is asked for three times in all', async () => {
  service.cloud.supabase.tokenLife = EXPIRING;
  await connectSupabase();
  const before = knownEntries();
  service.plan({ path: 'refresh_token', trouble: 'cut off', times: 0 });
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 600_000);
  await autoSync();
  vi.mocked(Date.now).mockRestore();
  expect([refreshes(), knownEntries()]).toEqual([3, before]);
});

test('a project is made here as long as it costs nothing; what is made in the dashboard is there on return', async () => {
  await connectSupabase();
  const boats = { id: organization(), name: 'Robin Reed' };
  expect(await createProject(boats)).toMatchObject({ project_name: 'Project 4', organization_name: 'Robin Reed' });
  expect(names()).toContain('Robin Reed: Project 4');
  await autoSync();

  expect(await createProject(boats)).toBeUndefined();
  expect(opened).toEqual([`${service.origin}/dashboard/new/${boats.id}`]);
  said.mockClear();
  await autoSync();
  expect(said).not.toHaveBeenCalled();
  service.cloud.supabase.createProject(boats.id, 'Harbour lights');
  // The user comes back while an earlier look, which finds nothing new, is still under way.
  service.plan({ path: 'supabase/sync_data', trouble: 500 });
  await Promise.all([autoSync(), autoSync()]);
  expect(said).toHaveBeenCalledWith('Supabase data synced successfully');
  expect(names()).toContain('Robin Reed: Harbour lights');
  expect(knownEntries().every((entry) => entry.refresh_token)).toBe(true);
});
