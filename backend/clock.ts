interface Task {
  at: number
  act: () => void
}

/** The time of one world. It can be moved ahead, and takes what is due along. */
export class Clock {
  private ahead = 0
  private readonly tasks = new Set<Task>()
  private timer?: NodeJS.Timeout

  /** Milliseconds since the epoch. */
  now(): number {
    return Date.now() + this.ahead
  }

  move(ms: number) {
    this.ahead += ms
    this.run()
  }

  /** Does something after a while; returns how to call it off. */
  after(ms: number, act: () => void): () => void {
    const task = { at: this.now() + ms, act }
    this.tasks.add(task)
    this.wait()
    return () => void this.tasks.delete(task)
  }

  stop() {
    clearTimeout(this.timer)
    this.tasks.clear()
  }

  private run() {
    const due = [...this.tasks].filter(task => task.at <= this.now()).sort((a, b) => a.at - b.at)
    // What one does may call another off.
    for (const task of due) if (this.tasks.delete(task)) task.act()
    this.wait()
  }

  private wait() {
    clearTimeout(this.timer)
    if (!this.tasks.size) return
    const next = Math.min(...[...this.tasks].map(task => task.at)) - this.now()
    // Longer waits than a timer can hold are taken in steps.
    this.timer = setTimeout(() => this.run(), Math.min(Math.max(next, 0), 2 ** 31 - 1))
    this.timer.unref?.()
  }
}
