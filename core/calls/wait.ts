/** A wait of which there is one at a time: the next takes the place of the last. */
export class Wait {
  private timer?: ReturnType<typeof setTimeout>

  start(ms: number, passed: () => void): void {
    this.stop()
    this.timer = setTimeout(passed, ms)
  }
  stop(): void {
    clearTimeout(this.timer)
  }
}
