// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { choice } from './choice.ts'
import { reading } from './reading.ts'

test('of several wishes the last one wins, whatever becomes of the others', async () => {
  let stored = false
  // A save stays open until the test settles it by hand: without an error it stores the wish, with
  // one it fails.
  const answers: ((error?: unknown) => void)[] = []
  const saved = reading(async () => stored)
  await saved.read()
  const shown = choice(
    saved,
    wish =>
      new Promise<void>((resolve, reject) =>
        answers.push(error => {
          if (!error) stored = wish
          error ? reject(error) : resolve()
        }),
      ),
  )
  const told = [shown.choose(true)]
  await flushPromises()
  told.push(shown.choose(false), shown.choose(true), shown.choose(false))
  await flushPromises()
  // The last wish shows already, while only the first save is under way.
  expect([shown.value.value, answers.length]).toEqual([false, 1])
  answers[0]!()
  await flushPromises()
  // The second save belongs to the fourth wish: the two in between were passed over without a
  // request, and they resolve to false.
  answers[1]!()
  expect(await Promise.all(told)).toEqual([false, false, false, true])
  expect([stored, shown.value.value, answers.length]).toEqual([false, false, 2])

  const refused = shown.choose(true).catch(error => error)
  await flushPromises()
  expect(shown.value.value).toBe(true)
  answers[2]!({ status: 500 })
  expect([await refused, shown.value.value]).toEqual([{ status: 500 }, false])
})
