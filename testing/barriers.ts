import AxeBuilder from '@axe-core/playwright';
import type { Page } from '@playwright/test';
import { PATIENCE } from './patience.ts';

/** What the accessibility check finds critical or serious in a page, or in a part of it: each rule with its elements. */
export const findBarriers = (page: Page, part = 'html'): Promise<string[][]> =>
  findLasting(async () => {
    const { violations } = await new AxeBuilder({ page }).include(part).analyze();
    return violations
      .filter(({ impact }) => impact === 'serious' || impact === 'critical')
      .map(({ id, nodes }) => [id, ...nodes.map(({ html, failureSummary }) => `${html} ${failureSummary}`)]);
  });

/** What only just comes or goes, such as a hint that fades, is in nobody's way. However long a look takes, there is a second one. */
export async function findLasting<Fault>(findFaults: () => Promise<Fault[]>): Promise<Fault[]> {
  let faults = await findFaults();
  const deadline = Date.now() + PATIENCE;
  while (faults.length > 0 && Date.now() < deadline) faults = await findFaults();
  return faults;
}
