/*
 * Moves the drawn part up and down a thread of 500 messages, and checks its limit, the room it
 * leaves and that new messages don't shift it.
 */
import { expect, it } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import type { ChatMessage } from '#core/records/chat.ts'
import { useDrawnPart } from './useDrawnPart.ts'

const made = (id: number) => ({ id, content: `${id}` }) as ChatMessage

it('draws a part of a long thread, which stays the same when messages come at either end', () => {
  const messages = shallowRef(Array.from({ length: 500 }, (_, n) => made(n + 1000)))
  const scope = effectScope()
  const { start, end, after, roomAfter, drawOlder, drawNewer } = scope.run(() =>
    useDrawnPart(() => messages.value),
  )!
  const drawn = () => messages.value.slice(start.value, end.value).map(({ id }) => id)
  for (let step = 0; step < 80; step++) drawOlder(() => 50)
  const before = drawn()
  expect(before.length).toBeLessThan(120)
  // In a window 768 px high the part starts with 14 messages and stops growing at 7 * 14 = 98.
  // Later steps drop three each at the end, whose measured 50 px replace the guess.
  expect(roomAfter.value).toBe(50 * after.value)

  messages.value = [made(999), ...messages.value, made(1500), made(1501)]
  expect(drawn()).toEqual(before)
  for (let step = 0; step < 80; step++) drawNewer()
  expect(drawn().at(-1)).toBe(1501)
  scope.stop()
})
