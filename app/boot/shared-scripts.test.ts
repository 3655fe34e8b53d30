import { expect, it, vi } from 'vitest'
import { loadScript } from './shared-scripts.ts'

it('lets everybody wait for a script that is on its way, and tries a failed one again', async () => {
  const added: HTMLScriptElement[] = []
  vi.spyOn(document.head, 'append').mockImplementation(script => void added.push(script as HTMLScriptElement))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const arrived: string[] = []
  const waits = ['one', 'other'].map(name => loadScript('/a.js').then(() => arrived.push(name)))
  await Promise.resolve()
  expect([added.length, arrived]).toEqual([1, []])
  added[0]!.dispatchEvent(new Event('error'))
  await Promise.all(waits)

  const again = loadScript('/a.js')
  expect(added).toHaveLength(2)
  added[1]!.dispatchEvent(new Event('load'))
  await again
})
