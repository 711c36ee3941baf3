import type { Reporter, TestCase, TestResult } from '@playwright/test/reporter';

/** Prints what a failed test, its service and its application have said; the other tests keep quiet. */
export default class FailureOutput implements Reporter {
  onTestEnd(test: TestCase, { status, stdout, stderr }: TestResult): void {
    if (status === 'skipped' || status === test.expectedStatus) return;
    const output = [...stdout, ...stderr].join('').trimEnd();
    if (output) console.log(`\n${test.titlePath().filter(Boolean).join(' › ')}:\n${output}`);
  }
}
