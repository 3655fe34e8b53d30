/*
 * Plays app starts against a fake phone and compares what is remembered afterwards. `startBundle`
 * keeps its promise in the module, so each start needs `resetModules` and a new import; otherwise
 * it would get the result of the one before.
 */
import { expect, test, vi } from 'vitest'

/**
 * Hoisted because the `vi.mock` factories run before ordinary declarations of this file are set.
 */
const phone = vi.hoisted(() => ({
  kept: new Map<string, string>(),
  running: '',
  bundles: [] as string[],
  switchTo: vi.fn(),
}))
vi.mock('../native/phone.ts', () => ({ isNative: () => true }))
vi.mock('../native/preferences.ts', () => ({
  preferences: {
    // The third part of the key serves as its short name: `live_update_last_serial` becomes
    // `last`.
    get: async (key: string) => phone.kept.get(key.split('_')[2]!) ?? null,
    set: async (key: string, value: string) => void phone.kept.set(key.split('_')[2]!, value),
    remove: async (key: string) => void phone.kept.delete(key.split('_')[2]!),
  },
}))
vi.mock('../native/updater.ts', () => ({
  noteBundleStart: async () => {},
  waitUntilKilled: async () => {},
  // Read at the time of the call, so a test can change `phone` between two starts.
  runningBundle: async () => phone.running,
  findBundle: async (id: string) => (phone.bundles.includes(id) ? { id } : undefined),
  switchTo: phone.switchTo,
}))

interface Start {
  pending?: string
  running: string
  bundles?: string[]
}
// After manifest 7, which was for the bundle "new".
test.each<[string, Start, Record<string, string>, number]>([
  ['runs', { pending: 'new', running: 'new' }, { current: 'new', last: '7' }, 0],
  [
    'waits',
    { pending: 'new', running: 'old', bundles: ['new'] },
    { current: 'old', last: '7', pending: 'new' },
    1,
  ],
  ['is gone or has failed', { pending: 'new', running: 'old' }, { current: 'old', last: '6.5' }, 0],
  ['was taken back', { running: 'builtin' }, { current: 'builtin', last: '6.5' }, 0],
  ['came to nothing before', { running: 'old' }, { current: 'old', last: '7' }, 0],
])('at the start, when the update %s', async (_, { pending, running, bundles = [] }, kept, switches) => {
  vi.resetModules()
  Object.assign(phone, {
    running,
    bundles,
    kept: new Map([
      ['last', '7'],
      ['current', 'old'],
    ]),
  })
  if (pending) phone.kept.set('pending', pending)
  phone.switchTo.mockReset().mockResolvedValue(undefined)
  await (await import('./installed.ts')).startBundle()
  // 6.5 is ceil(7) − 0.5: manifest 7 is then greater and may be acted on again, while 6 stays
  // behind. A bundle that waits remains pending even after the switch, since only running counts
  // as installed.
  expect(Object.fromEntries(phone.kept)).toEqual(kept)
  expect(phone.switchTo).toHaveBeenCalledTimes(switches)
})

test('a switch that fails lets the same update come again', async () => {
  vi.resetModules()
  Object.assign(phone, { running: 'old', bundles: ['new'] })
  phone.kept = new Map([
    ['last', '7'],
    ['pending', 'new'],
  ])
  phone.switchTo.mockReset().mockRejectedValue(new Error('No index.html'))
  await (await import('./installed.ts')).startBundle()
  // The rejected switch drops the pending bundle just as a missing one does.
  expect(Object.fromEntries(phone.kept)).toEqual({ current: 'old', last: '6.5' })

  // Pressed once more, it went well. Manifest 6 stays a thing of the past.
  phone.running = 'new'
  vi.resetModules()
  await (await import('./installed.ts')).startBundle()
  // Nothing is pending and `new` differs from the noted `old`, so the number steps back once more:
  // ceil(6.5) − 0.5 is still 6.5.
  expect(Object.fromEntries(phone.kept)).toEqual({ current: 'new', last: '6.5' })
})
