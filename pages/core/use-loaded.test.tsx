import { act, render, screen } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { noteConnection } from './push/connection-state.ts';
import { useLoaded } from './use-loaded.ts';

type Ask = (name: string) => Promise<object>;

function List({ name, ask }: { readonly name: string; readonly ask: Ask }) {
  const list = useLoaded(() => ask(name), [name, ask]);
  if (list.state === 'failed') return <LoadFailure onRetry={list.reload} />;
  return (
    <>
      <output aria-label="List">{list.state === 'ready' ? JSON.stringify(list.data) : 'loading'}</output>
      <button type="button" onClick={list.reload}>
        Reload
      </button>
    </>
  );
}
const shown = () => screen.getByRole('status', { name: 'List' }).textContent;

test('an answer to an earlier question is dropped', async () => {
  const answers = new Map<string, (answer: object) => void>();
  const ask: Ask = (name) => new Promise((resolve) => answers.set(name, resolve));
  const { rerender } = render(<List name="first" ask={ask} />);
  rerender(<List name="second" ask={ask} />);
  answers.get('second')?.(['of the second']);
  await vi.waitFor(() => expect(shown()).toBe('["of the second"]'));
  await act(async () => answers.get('first')?.(['of the first']));
  expect(shown()).toBe('["of the second"]');

  rerender(<List name="third" ask={ask} />);
  expect(shown()).toBe('loading');
});

test('what is shown stays while it is loaded anew', async () => {
  const ask = vi
    .fn<Ask>()
    .mockResolvedValueOnce([1])
    .mockReturnValue(new Promise(() => {}));
  render(<List name="list" ask={ask} />);
  await vi.waitFor(() => expect(shown()).toBe('[1]'));
  await userEvent.click(screen.getByRole('button', { name: 'Reload' }));
  expect(ask).toHaveBeenCalledTimes(2);
  expect(shown()).toBe('[1]');
});

test.each<[string, () => Promise<object>]>([
  ['an exception', () => Promise.reject(new Error('offline'))],
  ['a refusal of the service', () => Promise.resolve({ base_resp: { status_code: 7, status_msg: 'no' } })],
  ['a refusal of the shell', () => Promise.resolve({ success: false, error: 'no' })],
])('%s is a failure that can be tried again', async (_case, fail) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const ask = vi
    .fn<Ask>()
    .mockImplementationOnce(fail)
    .mockResolvedValue({ base_resp: { status_code: 0 } });
  render(<List name="list" ask={ask} />);
  await userEvent.click(await screen.findByRole('button', { name: 'Try again' }));
  await vi.waitFor(() => expect(shown()).toBe('{"base_resp":{"status_code":0}}'));
});

test('what failed without a network comes by itself when it returns', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const ask = vi.fn<Ask>().mockRejectedValueOnce(new Error('No network')).mockResolvedValue({ id: 1 });
  act(() => noteConnection(false));
  render(<List name="list" ask={ask} />);
  expect(await screen.findByRole('button', { name: 'Try again' })).toBeVisible();
  act(() => noteConnection(true));
  await vi.waitFor(() => expect(shown()).toBe('{"id":1}'));
  expect(ask).toHaveBeenCalledTimes(2);
});
