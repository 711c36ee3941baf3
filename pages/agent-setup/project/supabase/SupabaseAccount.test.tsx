import { act, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import type { SupabaseConfigEntry } from '#contract/records/user.ts';
import { userActions } from '#pages/core/store/slices/user-slice.ts';
import { openPage } from '#testing/open-page.ts';
import { SupabaseAccount } from './SupabaseAccount.tsx';

const connectSupabase = vi.hoisted(() => vi.fn(() => Promise.resolve(false)));
vi.mock('./use-supabase-integration.ts', () => ({
  useSupabaseIntegration: () => ({ account: { state: 'ready' }, loading: false, connectSupabase }),
}));

test('a missing account brings the sign-in; one that is refused in use leaves that to whoever uses it', () => {
  const store = openPage({});
  const know = (supabase_config_list: SupabaseConfigEntry[]) =>
    act(() => void store.dispatch(userActions.setUserExtraInfo({ supabase_config_list })));
  render(
    <Provider store={store}>
      <SupabaseAccount>{() => 'The projects'}</SupabaseAccount>
    </Provider>,
  );
  expect(connectSupabase).toHaveBeenCalledOnce();
  know([{ organization_id: 'o' }]);
  screen.getByText('The projects');
  know([]);
  screen.getByRole('button', { name: 'Connect your Supabase account' });
  expect(connectSupabase).toHaveBeenCalledOnce();
});
