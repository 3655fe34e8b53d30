import type { FullConfig, Reporter, Suite } from '@playwright/test/reporter'

/** Ends the run with one plain line that tells how many tests ran; those that needed a second try are named. */
export default class Summary implements Reporter {
  private suite?: Suite
  onBegin(_: FullConfig, suite: Suite) {
    this.suite = suite
  }
  onEnd() {
    const tests = this.suite?.allTests() ?? []
    const those = (outcome: string) => tests.filter(test => test.outcome() === outcome)
    const shaky = those('flaky')
    if (shaky.length)
      console.log(`\nPassed only at the second try:\n${shaky.map(test => `  ${test.title}`).join('\n')}`)
    const passed = those('expected').length + shaky.length
    console.log(
      `\nbrowser: ${passed} passed, ${those('unexpected').length} failed, ${those('skipped').length} skipped`,
    )
  }
  printsToStdio() {
    return true
  }
}
