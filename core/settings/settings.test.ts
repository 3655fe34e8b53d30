import { expect, test } from 'vitest'
import { defaultSettings } from './defaults.ts'
import { type Settings, settingsIn } from './from-reply.ts'
import { settingsKeeper } from './keeper.ts'

test('a reply, wrapped or bare, tells only what it has, each of its own kind', () => {
  const record = {
    id: 3,
    notify_likes: 0,
    notify_gifts: null,
    ringtone_volume: '0.5',
    profile_visibility: '',
    quiet_hours_start: null,
    quiet_hours_end: '',
    discovery_call_policy: 'nobody',
    stranger: 1,
  }
  const told = {
    id: 3,
    notify_likes: false,
    ringtone_volume: 0.5,
    quiet_hours_start: null,
    quiet_hours_end: null,
    explorer_call_policy: 'nobody',
  }
  expect([settingsIn({ settings: record }), settingsIn(record)]).toEqual([told, told])
  expect([settingsIn(null), settingsIn({ explorer_call_policy: 'everyone', ...record })]).toEqual([
    {},
    { ...told, explorer_call_policy: 'everyone' },
  ])
})

/** A keeper at a backend that answers when it is told to. */
function begin() {
  const shown: Settings = { ...defaultSettings }
  const asked: { changes: Partial<Settings>; take: () => void; refuse: () => void }[] = []
  let isOver = false
  const keeper = settingsKeeper(
    shown,
    changes =>
      new Promise<void>((resolve, reject) =>
        asked.push({ changes, take: resolve, refuse: () => reject(new Error('no')) }),
      ),
    () => isOver,
  )
  const stealth = (is_stealth_mode: boolean) => keeper.save({ is_stealth_mode })
  const end = () => {
    isOver = true
  }
  return { shown, asked, stealth, end, ...keeper }
}
const next = () => new Promise(resolve => setTimeout(resolve))

test('quick taps send one request at a time, then the newest value', async () => {
  const { shown, asked, stealth } = begin()
  const first = stealth(true)
  const others = [stealth(false), stealth(true), stealth(false)]
  expect([asked.length, shown.is_stealth_mode]).toEqual([1, false])
  asked[0]!.take()
  await next()
  expect(asked.map(({ changes }) => changes)).toEqual([{ is_stealth_mode: true }, { is_stealth_mode: false }])
  asked[1]!.refuse()
  await expect(first).rejects.toThrow('no')
  await Promise.all(others)
  // The backend has the first one.
  expect([asked.length, shown.is_stealth_mode]).toEqual([2, true])
})

test('a refused value that nobody wants any more is no failure', async () => {
  const { asked, stealth } = begin()
  const saving = stealth(true)
  void stealth(false)
  asked[0]!.refuse()
  await next()
  asked[1]!.take()
  await saving
  expect(asked[1]!.changes).toEqual({ is_stealth_mode: false })
})

test('an answer says nothing of what was changed after its question, or is being changed', async () => {
  const { shown, asked, stealth, reading } = begin()
  const read = { is_stealth_mode: false, explorer_paused: true, notify_likes: false }
  const first = reading()
  const saving = stealth(true)
  const second = reading()
  first(read)
  second(read)
  expect([shown.is_stealth_mode, shown.explorer_paused, shown.notify_likes]).toEqual([true, true, false])
  asked[0]!.take()
  await saving
  second(read)
  expect([shown.is_stealth_mode, asked.length]).toEqual([true, 1])
  reading()(read)
  expect(shown.is_stealth_mode).toBe(false)
})

test('after a sign-out, nothing of the last person is sent or shown', async () => {
  const { shown, asked, stealth, reading, end } = begin()
  const take = reading()
  const saving = stealth(true)
  void stealth(false)
  end()
  asked[0]!.refuse()
  await saving
  take({ explorer_paused: true })
  expect([asked.length, shown.explorer_paused]).toEqual([1, false])
})
