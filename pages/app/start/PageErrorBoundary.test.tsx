import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { trackEvent } from '#pages/core/analytics/analytics.ts';
import { PageErrorBoundary } from './PageErrorBoundary.tsx';

vi.mock('#pages/core/analytics/analytics.ts', () => ({ trackEvent: vi.fn() }));

function BrokenPage(): never {
  throw new RangeError('No such chat');
}

test('a page that cannot be drawn says so, and the report names the error', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  render(
    <PageErrorBoundary>
      <BrokenPage />
    </PageErrorBoundary>,
  );
  expect(screen.getByRole('alert').textContent).toBe('Page load failed, please try again later');
  expect(vi.mocked(trackEvent).mock.calls).toMatchObject([
    [{ id: 'page_error', reason: '{"name":"RangeError","message":"No such chat"}' }],
  ]);
});
