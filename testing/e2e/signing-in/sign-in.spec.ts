import { authBridge } from '#contract/bridge/auth.ts';
import { windowBridge } from '#contract/bridge/window.ts';
import { expect, test } from '#testing/page-test.ts';

const done = { success: true } as const;

test('the screen says why a sign-in did not work, and stays silent when the user cancelled it', async ({
  page,
  shell,
}) => {
  let opened = 0;
  shell
    .answer(authBridge, { checkAuthStatus: () => ({ isLoggedIn: false }), loginComplete: () => done })
    .answer(windowBridge, {
      openExternal: () => {
        opened += 1;
        return opened === 1 ? { success: false, error: 'No browser' } : done;
      },
    });
  await page.goto('/login');
  const signIn = page.getByRole('button', { name: 'Continue With Google' });
  const waiting = page.getByRole('button', { name: 'Opening Browser...' });
  const notice = page.getByRole('alert');

  await signIn.click();
  await expect(notice).toHaveText('The browser did not open. Please try again.');
  await signIn.click();
  await expect(waiting).toBeDisabled();
  await expect(notice).toBeEmpty();
  shell.send(authBridge.onAuthCallbackError, { error: 'cancelled' });
  await expect(signIn).toBeEnabled();
  await expect(notice).toBeEmpty();

  await signIn.click();
  await expect(waiting).toBeVisible();
  shell.send(authBridge.onAuthCallbackError, { error: 'access_denied' });
  await expect(notice).toHaveText('Sign-in failed. Please try again.');

  // A sign-in that the user completes after all still counts.
  await signIn.click();
  await page.getByRole('button', { name: 'Back to login' }).click();
  shell.send(authBridge.onAuthCallbackSuccess, undefined);
  await expect.poll(() => shell.calls.map(({ channel }) => channel)).toContain('auth:login-complete');
});

test('a user who is signed in already never sees the screen', async ({ page, shell }) => {
  shell.answer(authBridge, { checkAuthStatus: () => ({ isLoggedIn: true }), loginComplete: () => done });
  await page.goto('/login');
  await expect.poll(() => shell.calls.map(({ channel }) => channel)).toContain('auth:login-complete');
  await expect(page.getByRole('button')).toHaveCount(0);
});
