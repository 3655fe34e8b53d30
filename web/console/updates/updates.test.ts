/*
 * Runs the updates page on its real markup, with `fetch`, `alert` and `prompt` replaced. The
 * helper `open` plays the token dialog and waits until the list or the failure is shown, so each
 * test begins from a settled page.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import body from './body.html?raw'
import { showBundles } from './bundles.ts'

const bundle = {
  platform: '<b>ios</b>',
  channel: 'production',
  bundle_sha: '0123456789abcdef',
  is_rollback: true,
}
const fetch = vi.fn()
const told = vi.fn()
beforeEach(() => {
  document.body.innerHTML = body
  fetch.mockReset()
  told.mockReset()
  vi.stubGlobal('fetch', fetch)
  vi.stubGlobal('alert', told)
  window.AppConfig = { API_BASE_URL: 'https://api.test' } as never
})

async function open(token: string | null) {
  // Runs as far as the open dialog before it waits, so the dialog can be filled and closed right
  // after.
  const shown = showBundles()
  const dialog = document.querySelector('dialog')!
  dialog.querySelector('input')!.value = token ?? ''
  dialog.close(token === null ? '' : 'typed')
  await shown
  return dialog
}
const cells = () => [...document.querySelectorAll('td')].map(({ textContent }) => textContent)

test('without a token, nothing is asked', async () => {
  // Once cancelled and once confirmed with an empty field: both count as no token.
  for (const token of [null, '']) await open(token)
  expect(fetch).not.toHaveBeenCalled()
  // The single cell is part of the page's markup and stays when nothing is loaded.
  expect(cells()).toHaveLength(1)
})

test('rows hold what came, as text; the token stays nowhere', async () => {
  fetch.mockResolvedValue(new Response(JSON.stringify([bundle, { published_at: 'soon' }])))
  const dialog = await open('secret')
  // The markup in the platform appears literally, and the SHA is cut from 16 characters to 12. The
  // second bundle shows that missing fields and the unreadable date `soon` leave blank cells.
  expect(cells()).toEqual([
    ...['<b>ios</b>', 'production', '0123456789ab', '', '', '', '✓', 'Rollback…'],
    ...['', '', '', '', '', '', '', 'Rollback…'],
  ])
  const [address, { headers }] = fetch.mock.calls[0]!
  expect([address, headers]).toEqual([
    'https://api.test/api/updates/health',
    { 'X-Update-Publish-Token': 'secret' },
  ])
  expect(dialog.querySelector('input')!.value).toBe('')
})

test.each([
  [() => new Response('', { status: 401 }), 'Health check failed: 401'],
  [() => Promise.reject(new TypeError('Failed to fetch')), 'The service did not answer.'],
  [() => Promise.reject(new Error('<i>'.repeat(300))), '<i>'.repeat(300).slice(0, 500)],
])('a failure takes the place of all else', async (reply, text) => {
  fetch.mockImplementation(reply)
  await open('x')
  expect(document.querySelector('main')!.children).toHaveLength(1)
  expect(document.querySelector('main > .error-message')!.textContent).toBe(text)
})

test.each([
  ['refused', () => new Response('x'.repeat(400), { status: 404 }), `Failed: ${'x'.repeat(300)}`],
  [
    'lost',
    () => Promise.reject(new TypeError('Failed to fetch')),
    'Network error: No answer yet, so it may have gone through. Check before you try again.',
  ],
  ['done', () => new Response('{}'), 'Rolled back. Refreshing.'],
])('a rollback that is %s', async (_, reply, text) => {
  fetch.mockResolvedValueOnce(new Response(JSON.stringify([bundle])))
  await open('x')
  fetch.mockImplementation(reply)
  const ask = vi.fn<() => string | null>(() => '')
  vi.stubGlobal('prompt', ask)
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})
  const press = () => document.querySelector<HTMLButtonElement>('.rollback')!.click()
  // The first prompt yields an empty string, so nothing is sent.
  press()
  ask.mockReturnValue(' abc')
  press()
  // Ignored, because the rollback of the press before is still being sent.
  press()
  await vi.waitFor(() => expect(told).toHaveBeenCalledExactlyOnceWith(text))
  expect(ask).toHaveBeenCalledWith('Rollback <b>ios</b>/production to which SHA?')
  // One request for the list and one for the rollback, despite three presses.
  expect(fetch).toHaveBeenCalledTimes(2)
  const { platform, channel } = bundle
  expect(JSON.parse(fetch.mock.calls[1]![1].body)).toEqual({ target_bundle_sha: ' abc', platform, channel })
  // Only a success reloads. In the other cases the page stays as it is.
  expect(reload).toHaveBeenCalledTimes(text.startsWith('Rolled') ? 1 : 0)
})
