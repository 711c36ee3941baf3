import { act, renderHook } from '@testing-library/react';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { openPage } from '#testing/open-page.ts';
import { useProjectSettings } from './use-project-settings.ts';

test('variables for the coming chat stay when they are added while its database is being connected', async () => {
  const store = openPage({});
  const { result } = renderHook(useProjectSettings, {
    wrapper: ({ children }) => <Provider store={store}>{children}</Provider>,
  });
  const { save: saveDatabase } = result.current;
  await act(() => result.current.save({ sensitive_param: { KEY: '1' } }));
  const supabase_config = { organization_id: 'o', project_id: 'p' };
  await act(() => saveDatabase({ supabase_config }));
  expect(result.current).toMatchObject({ variables: { KEY: '1' }, project: supabase_config });
});
