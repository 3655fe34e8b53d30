/*
 * Checks how loadScript shares, repeats and gives up a request, by catching the script elements
 * before they reach the page and firing their events by hand.
 */
import { expect, it, vi } from 'vitest'
import { loadScript } from './shared-scripts.ts'

it('lets everybody wait for a script that is on its way, and tries a failed one again', async () => {
  vi.useFakeTimers()
  const added: HTMLScriptElement[] = []
  vi.spyOn(document.head, 'append').mockImplementation(script => void added.push(script as HTMLScriptElement))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const arrived: string[] = []
  const ask = (name: string) => loadScript('/a.js').then(() => arrived.push(name))
  const fail = async () => {
    added.at(-1)!.dispatchEvent(new Event('error'))
    // Outlasts the longer of the two pauses, 1500 ms, so the next try has been added by then.
    await vi.advanceTimersByTimeAsync(2000)
  }
  void ask('one')
  void ask('other')
  await fail()
  expect([added.length, arrived]).toEqual([2, []])
  added[1]!.dispatchEvent(new Event('load'))
  await vi.advanceTimersByTimeAsync(0)
  expect(arrived).toEqual(['one', 'other'])

  // One that never comes holds up nobody for long, and may be asked for again.
  const never = loadScript('/b.js')
  for (let tries = 0; tries < 3; tries++) await fail()
  await never
  void loadScript('/b.js')
  // Two for /a.js, three failed tries for /b.js, and one for asking again.
  expect(added).toHaveLength(6)
  vi.useRealTimers()
})
