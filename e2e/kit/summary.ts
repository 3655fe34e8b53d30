import type { Reporter, TestCase, TestResult } from '@playwright/test/reporter'

/** Ends the run with one plain line that tells how many tests ran. */
export default class Summary implements Reporter {
  private readonly count = { passed: 0, failed: 0, skipped: 0 }
  onTestEnd(test: TestCase, result: TestResult) {
    const outcome =
      result.status === 'skipped' ? 'skipped' : test.outcome() === 'unexpected' ? 'failed' : 'passed'
    this.count[outcome]++
  }
  onEnd() {
    const { passed, failed, skipped } = this.count
    console.log(`\nbrowser: ${passed} passed, ${failed} failed, ${skipped} skipped`)
  }
  printsToStdio() {
    return true
  }
}
