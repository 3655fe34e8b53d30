import type { Page } from '@playwright/test'
import { expect } from './fixtures.ts'

/**
 * From now on the page's time moves only with `runFor` and `fastForward`: nothing is over before a busy machine has seen
 * it. Needs `clock.install`.
 */
export async function holdTime(page: Page) {
  // The moment has to lie ahead, and a busy machine may be past it before it is told.
  await expect(async () => page.clock.pauseAt((await page.evaluate(() => Date.now())) + 2000)).toPass()
}

/** Ten pictures a second are enough for nobody to look at. The game keeps its pace: its loop counts up to 100 ms a picture. */
export const drawSeldom = (page: Page) =>
  page.evaluate(() => {
    Object.assign(window, {
      requestAnimationFrame: (draw: FrameRequestCallback) => setTimeout(() => draw(performance.now()), 100),
      cancelAnimationFrame: clearTimeout,
    })
  })

/** Lets the page's time pass until something is so, however long the machine takes for it. */
export const passUntil = (pass: () => Promise<unknown>, isSo: () => Promise<unknown>) =>
  expect(async () => {
    await pass()
    await isSo()
  }).toPass({ intervals: [0] })
