// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { reading } from '../page/reading.ts'
import { tellSessionEnded } from '../page/session-end.ts'
import type { Settings } from './from-reply.ts'
import { settingsKeeper } from './own-settings.ts'

/** A keeper at a backend that answers when it is told to. */
function begin() {
  // Requests stay open here in the order in which they were sent, until a test settles each by its
  // index.
  const asked: ({ changes: Partial<Settings> } & Record<'take' | 'lose' | 'refuse', () => void>)[] = []
  let stored: Partial<Settings> = { is_stealth_mode: false }
  const saved = reading(async () => stored)
  const keeper = settingsKeeper(
    saved,
    changes =>
      new Promise<void>((resolve, reject) => {
        const keep = () => {
          stored = { ...stored, ...changes }
        }
        const take = () => resolve(keep())
        // Both `take` and `lose` store the change, but `lose` then rejects as if the answer had
        // gone missing. `refuse` rejects and leaves `stored` as it was.
        const lose = () => {
          keep()
          reject(new TypeError('Failed to fetch'))
        }
        asked.push({ changes, take, lose, refuse: () => reject(new Error('no')) })
      }),
  )
  const stealth = (is_stealth_mode: boolean) => keeper.choose({ is_stealth_mode })
  return { asked, saved, stealth, isHidden: () => keeper.value.value.is_stealth_mode, ...keeper }
}
/**
 * A timer fires after the promise callbacks that are already queued, so the keeper has reacted by
 * then.
 */
const next = () => new Promise(resolve => setTimeout(resolve))

test('quick taps send one request at a time, then the newest value', async () => {
  const { asked, stealth, isHidden } = begin()
  const taps = [stealth(true)]
  await next()
  // While the first request is open these three send nothing, yet the value shown follows the last
  // tap at once.
  taps.push(stealth(false), stealth(true), stealth(false))
  expect([asked.length, isHidden()]).toEqual([1, false])
  asked[0]!.take()
  await next()
  expect(asked.map(({ changes }) => changes)).toEqual([{ is_stealth_mode: true }, { is_stealth_mode: false }])
  // Only the last tap hears of the refusal. The earlier three were followed by another, so they
  // resolve to false, and the value falls back to the true that the first request stored.
  asked[1]!.refuse()
  await expect(taps[3]).rejects.toThrow('no')
  expect(await Promise.all(taps.slice(0, 3))).toEqual([false, false, false])
  // The backend has the first one.
  expect([asked.length, isHidden()]).toEqual([2, true])
})

test('a switch that follows another one takes it along, whatever becomes of that', async () => {
  const { asked, choose, value } = begin()
  const first = choose({ show_age: false })
  await next()
  const second = choose({ notify_likes: false })
  asked[0]!.refuse()
  await next()
  // `choose` merges new changes into those still waiting, so show_age goes out again although its
  // own request was refused.
  expect(asked[1]!.changes).toEqual({ show_age: false, notify_likes: false })
  asked[1]!.take()
  expect([await first, await second]).toEqual([false, true])
  expect(value.value).toMatchObject({ show_age: false, notify_likes: false })
})

test('a change whose answer got lost, though it was made, is saved', async () => {
  const { asked, choose, save, value } = begin()
  for (const change of [choose, save]) {
    const saving = change({ show_age: false })
    await next()
    // The request rejects, but what is stored already matches the change, so neither way of saving
    // throws.
    asked.at(-1)!.lose()
    await saving
    expect(value.value.show_age).toBe(false)
  }
})

test('after a sign-out, nothing of the last person is sent or shown', async () => {
  const { asked, stealth, isHidden } = begin()
  void stealth(true)
  await next()
  const second = stealth(false)
  // This has to come before the answer, which would otherwise let the waiting second tap go out.
  tellSessionEnded()
  asked[0]!.take()
  expect([await second, asked.length, isHidden()]).toEqual([false, 1, undefined])
})
