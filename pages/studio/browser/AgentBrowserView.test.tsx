import { act, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { type BrowserBounds, browserBridge } from '#contract/bridge/browser.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import { browserActions } from '#pages/tools/browser/browser-slice.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import { ThemeRoot } from '#pages/ui/theme/ThemeRoot.tsx';
import { openPage } from '#testing/open-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import AgentBrowserView from './AgentBrowserView.tsx';

let shell: ScriptedShell;

beforeEach(async () => {
  await page.viewport(1000, 600);
  const done = { success: true } as const;
  shell = new ScriptedShell().answer(browserBridge, { setBounds: () => done, overlayShowFeedback: () => done });
});

const Menu = ({ name, left }: { readonly name: string; readonly left: number }) => (
  <div style={{ position: 'absolute', left, top: 150 }}>
    <Dropdown menu={[{ key: 'a', label: 'An entry' }]} placement="bottomLeft">
      <button>{name}</button>
    </Dropdown>
  </div>
);

/** Where the shell was last told to draw the browser. */
const place = () => {
  const told = shell.calls.findLast(({ channel }) => channel === 'browser:set-bounds');
  const { x = 0, width } = (told?.args[0] ?? {}) as Partial<BrowserBounds>;
  return x < 0 ? 'out of sight' : `at ${x}, ${width} wide`;
};

test('the browser lies over its place, and steps aside for a dialog and for a menu that opens over it', async () => {
  const store = openPage(shell.globals(), pageReducers);
  store.dispatch(browserActions.setBrowserViewReady(true));
  render(
    <ThemeRoot>
      <Provider store={store}>
        <MemoryRouter>
          <div style={{ position: 'absolute', left: 400, top: 0, width: 300, height: 400, display: 'flex' }}>
            <AgentBrowserView isVisible />
          </div>
          <Menu name="Beside" left={0} />
          <Menu name="Over" left={360} />
        </MemoryRouter>
      </Provider>
    </ThemeRoot>,
  );
  const home = 'at 400, 300 wide';
  await expect.poll(place).toBe(home);

  const setDialog = (isOpen: boolean) => act(() => void store.dispatch(globalActions.setHasActiveModal(isOpen)));
  setDialog(true);
  expect(place()).toBe('out of sight');
  setDialog(false);
  await expect.poll(place).toBe(home);

  screen.getByRole('button', { name: 'Over' }).click();
  await expect.poll(place).toBe('out of sight');
  screen.getByRole('button', { name: 'Over' }).click();
  await expect.poll(place).toBe(home);

  const told = shell.calls.length;
  screen.getByRole('button', { name: 'Beside' }).click();
  await screen.findByRole('menuitem', { name: 'An entry' });
  // Open menus are looked at in every frame.
  for (let frame = 0; frame < 3; frame += 1) await new Promise(requestAnimationFrame);
  expect(shell.calls.slice(told)).toEqual([]);
});
