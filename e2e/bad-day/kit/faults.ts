import { expect, type Local } from '../../kit/fixtures.ts'
import { isConnected } from '../../kit/page-state.ts'
import type { Phone } from './phone.ts'
import type { Asked } from './step.ts'

/** After so long the app no longer waits for an answer, in milliseconds. */
const TOO_LATE = 10_500
/** Uses a phone that isn't theirs. */
const OTHER = 'mia'

const isFor =
  ([method, path]: Asked) =>
  (request: { method: () => string; url: () => string }) =>
    request.method() === method && new URL(request.url()).pathname === path

type Fault = (local: Local, phone: Phone, asked: Asked, deed: () => Promise<unknown>) => Promise<void>

/** What a bad day brings. */
export const faults = {
  /** The backend has done it, but its answer gets lost. */
  async lost(_, { page }, asked, deed) {
    let isOver = false
    await page.route(
      url => url.pathname === asked[1],
      async route => {
        const request = route.request()
        if (isOver || !isFor(asked)(request)) return route.fallback()
        isOver = true
        // Node knows no names of our own.
        await route.fetch({ url: request.url().replace(/\/\/[^:]+/, '//127.0.0.1') })
        await route.abort()
      },
    )
    const isLost = page.waitForEvent('requestfailed', isFor(asked))
    await deed()
    await isLost
  },
  /** The backend takes it when the app no longer waits. */
  async late(local, { page }, asked, deed) {
    await local.post('/local/reply', { method: asked[0], path: asked[1], delay_ms: 1500 })
    const isAsked = page.waitForRequest(isFor(asked))
    await deed()
    await isAsked
    await page.clock.fastForward(TOO_LATE)
  },
  async refused(local, { page }, asked, deed) {
    await local.post('/local/reply', { method: asked[0], path: asked[1], status: 500 })
    const isRefused = page.waitForResponse(reply => isFor(asked)(reply.request()))
    await deed()
    await isRefused
  },
  async cut(_, { context }, __, deed) {
    await context.setOffline(true)
    await deed()
    await context.setOffline(false)
  },
  async killed(_, phone, __, deed) {
    await deed()
    await phone.startAnew()
  },
  async 'killed without a network'(_, phone, __, deed) {
    await phone.context.setOffline(true)
    await deed()
    await phone.page.close()
    await phone.context.setOffline(false)
    await phone.startAnew()
  },
  /** Nothing goes out until its owner has signed out, and somebody else uses the phone before they return. */
  async 'in other hands'(local, phone, asked, deed) {
    const blocked = (url: URL) => url.pathname === asked[1]
    await phone.context.route(blocked, route => route.abort())
    await deed()
    await phone.signOut()
    await phone.context.unroute(blocked)
    await phone.signIn(OTHER)
    await isConnected(phone.page)
    const { user_id } = await local.person(OTHER)
    const theirs = (await local.asked(asked[1], asked[0])).filter(request => request.user_id === user_id)
    expect(theirs, 'sent in the name of somebody else').toEqual([])
    await phone.signOut()
    await phone.signIn(phone.owner)
    await phone.startAnew()
  },
} satisfies Record<string, Fault>
