/*
 * Drives useAddress through typing, tapping and closing the map, with fake timers and a fetch that
 * never answers by itself. Each request lands in asked, where a test can see its address, watch
 * whether it was aborted, and answer it when it likes. That makes late and overtaken replies
 * repeatable.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { emptyForm, type PartyForm } from '../form.ts'
import { type PartyAddress, useAddress } from './useAddress.ts'

interface Ask {
  url: URL
  signal: AbortSignal
  answer: (reply: unknown) => Promise<unknown>
}
let asked: Ask[]
beforeEach(() => {
  asked = []
  vi.useFakeTimers()
  vi.stubGlobal('fetch', (address: string, { signal }: { signal: AbortSignal }) => {
    return new Promise((resolve, reject) => {
      // Rejects on abort as the real fetch does, so that the waiting code goes on to its own
      // handling.
      signal.addEventListener('abort', () => reject(new DOMException('', 'AbortError')))
      const answer = (reply: unknown) => {
        resolve(new Response(JSON.stringify(reply)))
        // Lets the code behind the reply finish before the test looks at the result.
        return flushPromises()
      }
      asked.push({ url: new URL(address, 'https://app.test'), signal, answer })
    })
  })
})

function open() {
  const form = ref<PartyForm>(emptyForm())
  let address!: PartyAddress
  // useAddress runs inside a mounted component because it cleans up with its scope: unmounting is
  // what stops its requests.
  const screen = mount({
    setup() {
      address = useAddress(form)
      return () => null
    },
  })
  const type = (text: string) => {
    form.value.search = text
    address.look()
  }
  return { form, address, type, leave: () => screen.unmount() }
}
const place = (display_name: unknown, lat: unknown = '40.7', lon: unknown = '-74') => ({
  display_name,
  lat,
  lon,
})

test('asks once for what was typed last, and shows only places', async () => {
  const { address, type } = open()
  // Every key restarts the 400 ms pause, so only the last text is sent, trimmed.
  for (const text of ['f', 'fr', ' fro ']) type(text)
  vi.advanceTimersByTime(399)
  expect(asked).toEqual([])
  vi.advanceTimersByTime(1)
  expect(asked.map(({ url }) => url.search)).toEqual(['?format=json&q=fro&limit=5&addressdetails=1'])
  // Only the first is a place: the others have an empty name, a latitude that is no number, one
  // beyond 90 degrees, or are null.
  await asked[0]!.answer([place('Front Street'), place(''), place('Nowhere', 'x'), place('Space', 91), null])
  expect(address.suggestions.value).toEqual([{ lat: 40.7, lng: -74, display_name: 'Front Street' }])
  expect(address.isBusy.value).toBe(false)

  type('front')
  vi.advanceTimersByTime(400)
  type('f')
  expect(asked[1]!.signal.aborted).toBe(true)
  expect(address.suggestions.value).toBeUndefined()
})

test('names the point that was tapped last, and none that was given up', async () => {
  const { form, address, leave } = open()
  address.openMap()
  address.point(40.7128, -74.006)
  address.point(40.8, -74)
  expect(asked.map(({ signal }) => signal.aborted)).toEqual([true, false])
  expect(form.value.location?.display_name).toBe('40.80000, -74.00000')
  await asked[1]!.answer(place('Broadway'))
  expect(form.value.location?.display_name).toBe('Broadway')

  address.point(40.9, -74)
  // Closing without confirm brings back the location from before the map was opened, here null.
  // The request goes on, but its name is dropped since the point is no longer the location.
  address.isPicking.value = false
  await flushPromises()
  expect(form.value.location).toBeNull()
  await asked[2]!.answer(place('Too late'))
  expect(form.value.location).toBeNull()

  address.openMap()
  address.point(41, -74)
  // Confirming keeps the point while its name is still awaited. After 8000 ms the request is
  // aborted and the coordinates stay as the name.
  address.confirm()
  await vi.advanceTimersByTimeAsync(8000)
  expect(asked[3]!.signal.aborted).toBe(true)
  expect(form.value.location?.display_name).toBe('41.00000, -74.00000')
  address.point(42, -74)
  leave()
  expect(asked[4]!.signal.aborted).toBe(true)
})
