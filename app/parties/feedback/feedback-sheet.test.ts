/*
 * Drives the feedback sheet through its buttons and checks what it posts, says and emits.
 * `ApiUtils` and `ToastUtils` are stubbed, so requests land in mocks and messages in `said`. Begun
 * ratings are kept by party outside the sheet, so each test takes a party id of its own.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { resetSheets } from '#ui/sheets.ts'
import PartyFeedbackSheet from './PartyFeedbackSheet.vue'

const api = { get: vi.fn(), post: vi.fn() }
const said: string[] = []
beforeEach(() => {
  vi.useFakeTimers()
  resetSheets()
  said.length = 0
  api.get.mockReset().mockResolvedValue({})
  api.post.mockReset().mockResolvedValue({})
  vi.stubGlobal('ApiUtils', api)
  vi.stubGlobal('ToastUtils', { show: (text: string) => said.push(text) })
})
afterEach(() => {
  // Buttons are looked up in the whole document, so a sheet left there would be found by the next
  // test.
  document.body.innerHTML = ''
  vi.useRealTimers()
})

const buttons = (name: string) =>
  [...document.querySelectorAll<HTMLButtonElement>('.bottom-sheet button')].filter(
    button => (button.getAttribute('aria-label') || button.textContent.trim()) === name,
  )
async function press(name: string, nth = 0) {
  buttons(name)[nth]!.click()
  await flushPromises()
}
async function open(partyId = 5) {
  const sheet = mount(PartyFeedbackSheet, { props: { partyId, partyTitle: 'Soup', hostNickname: 'Mia' } })
  await vi.advanceTimersByTimeAsync(400)
  return sheet
}

test('asks for what is missing, then sends the rating once', async () => {
  const sheet = await open()
  await press('Submit')
  await press('4 star')
  // The number picks the question: no to the first, yes to the second. The third is still open, so
  // the next submit only earns a message.
  await press('No', 0)
  await press('Yes', 1)
  await press('Submit')
  expect(said).toEqual(['Please add a star rating', 'Please answer all three quick questions'])
  await press('Yes', 2)
  const comment = document.querySelector('textarea')!
  comment.value = '  '
  comment.dispatchEvent(new Event('input'))
  // Two clicks with no wait between them: the second must not post again while the first is under
  // way.
  buttons('Submit')[0]!.click()
  await press('Submit')
  expect(api.post).toHaveBeenCalledTimes(1)
  expect(api.post.mock.calls[0]!.slice(0, 2)).toEqual([
    '/api/feedback/party/5',
    {
      rating: 4,
      was_party_real: false,
      host_was_friendly: true,
      matched_description: true,
      would_attend_again: null,
      comment: null,
    },
  ])
  await vi.advanceTimersByTimeAsync(400)
  expect(Object.keys(sheet.emitted())).toEqual(['submitted'])
})

test('comes back as it was when it slipped away, and empty when it was cancelled', async () => {
  const isLit = () => buttons('3 star')[0]!.getAttribute('aria-pressed')
  let sheet = await open(6)
  await press('3 star')
  await press('Drag to close')
  await vi.advanceTimersByTimeAsync(1000)
  expect(sheet.emitted('close')).toHaveLength(1)
  sheet.unmount()
  sheet = await open(6)
  expect(isLit()).toBe('true')
  await press('Cancel')
  await vi.advanceTimersByTimeAsync(1000)
  sheet.unmount()
  await open(6)
  expect(isLit()).toBe('false')
})

test('a rating whose answer got lost counts when the service has it', async () => {
  const sheet = await open(7)
  await press('5 star')
  for (const n of [0, 1, 2]) await press('Yes', n)
  // The post keeps failing from here on. At first the status reply is `{}`, which means not
  // submitted, so the failure stands; later it says `submitted`, and the same failure counts as
  // success.
  api.post.mockRejectedValue(new TypeError('Failed to fetch'))
  await press('Submit')
  // The service knows that it hasn't.
  expect(said[0]).toBe('Failed to submit feedback')
  api.get.mockResolvedValue({ submitted: true })
  await press('Submit')
  await vi.advanceTimersByTimeAsync(400)
  expect([said[1], Object.keys(sheet.emitted())]).toEqual(['Feedback submitted', ['submitted']])
})
