import AxeBuilder from '@axe-core/playwright';
import type { Page } from '@playwright/test';

/** Whatever fades in is hard to read until it is there. What never ends, such as a spinner, is left out. */
const waitForAnimations = async () => {
  const isPassing = ({ playState, effect }: Animation) =>
    playState === 'running' && Number(effect?.getComputedTiming().endTime) < Infinity;
  await Promise.allSettled(
    document
      .getAnimations()
      .filter(isPassing)
      .map(({ finished }) => finished),
  );
};

/** What the accessibility check finds critical or serious in a page, or in a part of it: each rule with its elements. */
export async function findBarriers(page: Page, part = 'html'): Promise<string[][]> {
  await page.evaluate(waitForAnimations);
  const { violations } = await new AxeBuilder({ page }).include(part).analyze();
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(({ id, nodes }) => [id, ...nodes.map(({ html, failureSummary }) => `${html} ${failureSummary}`)]);
}
