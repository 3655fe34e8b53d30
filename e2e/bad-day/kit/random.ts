/** Numbers that look like chance, but are the same for the same seed (mulberry32). */
export class Random {
  constructor(private state: number) {}
  /** From 0 to below `end`. */
  below(end: number) {
    this.state = (this.state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return Math.floor((((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32) * end)
  }
  oneOf = <Thing>(things: readonly Thing[]) => things[this.below(things.length)]!
  shuffled<Thing>(things: readonly Thing[]) {
    const left = [...things]
    return things.map(() => left.splice(this.below(left.length), 1)[0]!)
  }
}
