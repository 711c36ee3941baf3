import { fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import { expect, test } from 'vitest';
import { ToolType } from '#contract/records/tool-type.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { openPage } from '#testing/open-page.ts';
import GetSecretsModal from './GetSecretsModal.tsx';

const asking = (...keys: string[]) => ({
  tool_call: { tool_type: ToolType.GetSecrets, tool_call_args: JSON.stringify({ secret_keys: keys }) } as never,
});

test('a dialog that is asked for twice keeps what was typed; the next question begins anew', async () => {
  const store = openPage(new ScriptedShell().globals(), pageReducers);
  const draw = (message: ReturnType<typeof asking>) => (
    <Provider store={store}>
      <MemoryRouter>
        <GetSecretsModal isOpen request={{ chatId: 5, message }} close={() => {}} />
      </MemoryRouter>
    </Provider>
  );
  const view = render(draw(asking('FERRY_KEY')));
  const field = await screen.findByLabelText('FERRY_KEY');
  fireEvent.change(field, { target: { value: 'mine' } });
  view.rerender(draw(asking('FERRY_KEY')));
  expect(screen.getByLabelText('FERRY_KEY')).toHaveValue('mine');
  view.rerender(draw(asking('FERRY_KEY', 'TIDES_KEY')));
  expect(screen.getByLabelText('FERRY_KEY')).toHaveValue('');
});
