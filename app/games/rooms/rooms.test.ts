/*
 * Mounts the form for joining on a real `useGameRooms`, with `post` of the global `ApiUtils`
 * faked, and follows a code from the field to the request, the `enter` event or the error. Each
 * test calls `open` before it sets answers, since `open` resets `post`.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import JoinRoom from './JoinRoom.vue'
import { useGameRooms } from './useGameRooms.ts'

const post = vi.fn<(path: string, body: object) => Promise<unknown>>()
function open() {
  vi.stubGlobal('ApiUtils', { post: post.mockReset() })
  const rooms = useGameRooms()
  return { rooms, form: mount(JoinRoom, { props: { rooms } }) }
}
const room = { room_id: 7, room_code: 'ABC123', game_name: 'snake', max_players: 8 }

test('a code is taken however it was written', async () => {
  const { rooms, form } = open()
  post.mockResolvedValue(room)
  const field = form.get('input')
  await field.setValue('a-b1')
  // An empty string means that `disabled` is set: 'AB1' has three characters, and the shortest
  // code has four.
  expect([field.element.value, form.get('button').attributes('disabled')]).toEqual(['AB1', ''])
  await field.setValue(' abc-1234')
  expect(field.element.value).toBe('ABC123')
  await form.trigger('submit')
  await flushPromises()
  expect(post.mock.calls[0]!.slice(0, 2)).toEqual(['/api/game-rooms/join', { room_code: 'ABC123' }])
  expect(form.emitted('enter')).toEqual([[room]])

  post.mockRejectedValue({ status: 409, detail: 'This room is full' })
  expect(await rooms.joinRoom('abcd')).toBe(null)
  expect([rooms.errorMsg.value, rooms.busy.value]).toEqual(['This room is full', false])
})

test('whoever closes the sheet before the room answers isn’t taken there, and keeps no place in it', async () => {
  const { form } = open()
  let answer = (_: object) => {}
  // The first call, which joins, hangs until `answer` runs; the later one, which leaves, is
  // answered at once.
  post.mockReturnValueOnce(new Promise(done => (answer = done))).mockResolvedValue({})
  await form.get('input').setValue('ABC123')
  await form.trigger('submit')
  form.unmount()
  answer(room)
  await flushPromises()
  expect(form.emitted('enter')).toBeUndefined()
  expect(post.mock.lastCall![0]).toBe('/api/game-rooms/7/leave')
})
