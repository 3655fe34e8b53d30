import type { Page } from '@playwright/test'

type Point = [x: number, y: number]

/** A finger on a page with `hasTouch`. It moves a step a frame, as a person's does: none is skipped or comes late. */
export async function newFinger(page: Page) {
  const devtools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', at?: Point) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: at ? [{ x: at[0], y: at[1] }] : [] })
  const move = async (to: Point) => {
    await touch('touchMove', to)
    await page.evaluate(() => new Promise(requestAnimationFrame))
  }
  return {
    move,
    /** Comes down and goes in a straight line; it stays on the page. */
    async drag([fromX, fromY]: Point, [toX, toY]: Point, steps = 10) {
      await touch('touchStart', [fromX, fromY])
      for (let step = 1; step <= steps; step++)
        await move([fromX + ((toX - fromX) * step) / steps, fromY + ((toY - fromY) * step) / steps])
    },
    /** Stays where it is for so long that leaving is no flick. */
    rest: () => page.evaluate(() => new Promise(done => setTimeout(done, 600))),
    lift: () => touch('touchEnd'),
  }
}
