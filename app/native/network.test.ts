/*
 * Checks how the network state follows the phone's plugin or the browser, and which window events
 * go out with it. The module under test starts following as soon as it is imported, so start loads
 * a new copy for each test once the plugin's answers are set.
 */
import { beforeEach, expect, it, vi } from 'vitest'

const phone = vi.hoisted(() => ({ isNative: vi.fn(), plugin: vi.fn(), platform: () => 'android' }))
vi.mock('./phone.ts', () => phone)

const told: string[] = []
// Cutting 11 characters takes off "lu:network-" and leaves "online" or "offline".
for (const event of ['lu:network-online', 'lu:network-offline'] as const)
  window.addEventListener(event, () => told.push(event.slice(11)))

async function start() {
  vi.resetModules()
  // The listeners above keep pushing to this same array, so it is emptied, not replaced.
  told.length = 0
  const { useNetwork, tellSharedModules } = await import('./network.ts')
  const { online, connectionType } = useNetwork()
  // A timer runs after the promises that are already settled, so the first status has been taken
  // by then.
  await new Promise(resolve => setTimeout(resolve))
  return { now: () => [online.value, connectionType.value], tellSharedModules }
}
beforeEach(() => void phone.isNative.mockReturnValue(true))

it('follows the phone, also from one network to another', async () => {
  let change = (_: object) => {}
  phone.plugin.mockReturnValue({
    getStatus: async () => ({ connected: false, connectionType: 'none' }),
    addListener: async (_: string, listener: typeof change) => (change = listener),
  })
  const { now, tellSharedModules } = await start()
  expect([now(), told]).toEqual([[false, 'none'], ['offline']])

  // The modules that answer the event weren't there yet.
  const setOffline = vi.fn()
  vi.stubGlobal('ApiUtils', { setOffline })
  tellSharedModules()
  expect(setOffline).toHaveBeenCalledWith(true)

  // Not checked by the phone yet, or for ever.
  change({ connected: false, connectionType: 'wifi' })
  // The wifi change before this already counts as online, since Android's doubt is ignored for any
  // type but "none". Each change sends an event, hence "online" twice.
  change({ connected: true, connectionType: 'cellular' })
  expect([now(), told]).toEqual([
    [true, 'cellular'],
    ['offline', 'online', 'online'],
  ])
})

it('takes the browser’s word where the phone has none', async () => {
  phone.plugin.mockReturnValue({ getStatus: () => Promise.reject(new Error('not implemented')) })
  const { now } = await start()
  expect([now(), told]).toEqual([[true, 'unknown'], []])
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  window.dispatchEvent(new Event('offline'))
  expect([now(), told]).toEqual([[false, 'none'], ['offline']])
})
