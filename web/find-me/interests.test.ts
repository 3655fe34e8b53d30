/*
 * Checks how changes of interests reach the server and the person, with `ApiUtils` and
 * `ToastUtils` replaced by mocks. Each test starts from eight saved letters, `abcdefgh`, and
 * `saved` lists what was put, one joined string per request.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { interests, leaveOutInterests } from '#core/find-me/own-statuses.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { chooseInterests, switchInterest } from './interests.ts'

const get = vi.fn()
const put = vi.fn()
const said = vi.fn()
const saved = () => put.mock.calls.map(([, { statuses }]) => statuses.join(''))
beforeEach(() => {
  // The interests live in a module and outlast a test; ending the session makes the next one read
  // them anew.
  tellSessionEnded()
  put.mockReset().mockResolvedValue({})
  get.mockReset().mockResolvedValue({ statuses: [...'abcdefgh'] })
  vi.stubGlobal('ApiUtils', { get, put })
  vi.stubGlobal('ToastUtils', { show: said.mockReset() })
  vi.spyOn(console, 'warn').mockReturnValue()
})

it('a list that could not be read is not replaced; one that comes late loses nothing', async () => {
  get.mockRejectedValueOnce(new TypeError('down'))
  await switchInterest('x')
  expect([saved(), said.mock.calls.length]).toEqual([[], 1])
  await switchInterest('x')
  expect(saved()).toEqual(['abcdefghx'])
})

it('nobody carries more than ten, and the last wish is what others see', async () => {
  const onFull = vi.fn()
  await switchInterest('i')
  let answer = (_: unknown) => {}
  // Holds the first save open, so that the later changes arrive while it is under way.
  put.mockReturnValueOnce(new Promise(done => (answer = done)))
  const changes = ['j', 'k', 'a'].map(name => switchInterest(name, onFull))
  await flushPromises()
  // From nine, `j` makes ten, `k` is refused through `onFull`, and `a` is taken out, which leaves
  // nine.
  expect([interests.value.join(''), onFull.mock.calls.length]).toEqual(['bcdefghij', 1])
  answer({})
  await Promise.all(changes)
  expect(saved().at(-1)).toBe('bcdefghij')
})

it('a reset search leaves what others see alone; a save that fails is told', async () => {
  await switchInterest('i')
  leaveOutInterests()
  expect([interests.value, saved().length]).toEqual([[], 1])
  put.mockRejectedValueOnce({ status: 500 })
  await chooseInterests(['z'])
  // The `i` is gone because the list comes from the mocked read again.
  expect([interests.value.join(''), said.mock.calls.length]).toEqual(['abcdefgh', 1])
})
