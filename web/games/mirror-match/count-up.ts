import { frameLoop } from '../kit/frame-loop.ts'

/** What is shown of a figure after a part of the way, from 0 to 1: quick at first, then slower. */
export const countedTo = (total: number, way: number) => Math.round(total * (1 - (1 - Math.min(1, way)) ** 3))

/** Counts from 0 up to a figure. A new one takes the place of a running one. */
export function countUp(show: (value: number) => void) {
  let [total, length, passed] = [0, 0, 0]
  const loop = frameLoop(ms => {
    passed += ms
    show(countedTo(total, passed / length))
    if (passed >= length) loop.stop()
  })
  return {
    start(to: number, ms: number) {
      ;[total, length, passed] = [to, ms, 0]
      show(0)
      loop.start()
    },
  }
}
