import { type BrowserContext, expect, type Page } from '@playwright/test'
import type { Local } from './fixtures.ts'

/** The app's screen: what its address has behind the "#". */
export const place = (page: Page) => new URL(page.url()).hash

/** Until the launch splash has gone. */
export const started = (page: Page) => expect(page.locator('#pre-launch')).toHaveCount(0, { timeout: 12_000 })

export const isConnected = (page: Page) =>
  page.waitForFunction(() => window.GlobalSocketManager?.socket?.connected)

/** Until nothing fades or moves any more that will ever come to rest: only then can colours be judged. */
export const atRest = (page: Page) =>
  page.evaluate(async () => {
    // What has just been drawn begins to fade in two frames later.
    for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame)
    await Promise.allSettled(
      document
        .getAnimations()
        .filter(
          ({ effect, playState }) => playState === 'running' && effect?.getComputedTiming().iterations === 1,
        )
        .map(({ finished }) => finished),
    )
  })

/** Opens the app and waits until it stands. */
export async function start(page: Page, local: Local, address = '') {
  await page.goto(local.app + address)
  await started(page)
}
export async function startAs(who: string, page: Page, context: BrowserContext, local: Local, address = '') {
  await local.signIn(context, who)
  await start(page, local, address)
  await isConnected(page)
}
