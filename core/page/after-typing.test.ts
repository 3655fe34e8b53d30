// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { afterTyping } from './after-typing.ts'

const open = vi.fn()
const field = (name: string) => document.querySelector<HTMLElement>(`#${name}`)!

beforeEach(() => {
  vi.useFakeTimers()
  open.mockClear()
  document.body.innerHTML =
    '<textarea id="words"></textarea><input id="name"><input id="box" type="checkbox"><button id="send"></button>'
})
afterEach(() => void vi.useRealTimers())

it('waits while somebody writes, also from one field to the next, and opens once', () => {
  field('words').focus()
  afterTyping(open)
  field('name').focus()
  // The move between the fields started the pause of 500 ms, but at its end the focus is in a text
  // field again.
  vi.advanceTimersByTime(60_000)
  expect(open).not.toHaveBeenCalled()
  field('send').focus()
  // The tap that left the field isn't over yet.
  vi.advanceTimersByTime(300)
  expect(open).not.toHaveBeenCalled()
  // Now 600 ms have passed since the field was left, so it opens here.
  vi.advanceTimersByTime(300)
  // The listeners went with the opening: leaving a field once more starts no second pause.
  field('name').focus()
  field('send').focus()
  vi.advanceTimersByTime(1000)
  expect(open).toHaveBeenCalledTimes(1)
})

it('opens at once where nobody writes', () => {
  field('box').focus()
  afterTyping(open)
  expect(open).toHaveBeenCalledTimes(1)
})

it('never opens once it is called off', () => {
  field('words').focus()
  const callOff = afterTyping(open)
  // Leaving the field starts the pause, so calling off has a running timer to clear.
  field('words').blur()
  callOff()
  vi.advanceTimersByTime(1000)
  expect(open).not.toHaveBeenCalled()
})
