/*
 * Checks the six code boxes as a person meets them: pasting, typing, going back, a phone's
 * autofill and a refused code. Both tests mount the component through `open` and compare what the
 * boxes hold with where the focus is. Fake timers let them step right up to the delays of 150 and
 * 600 milliseconds.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import CodeBoxes from './CodeBoxes.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function open() {
  // Only elements in the document can take the focus, so the component is attached to the body.
  const view = mount(CodeBoxes, { attachTo: document.body })
  const boxes = view.findAll('input')
  const paste = (at: number, text: string) =>
    boxes[at]!.trigger('paste', { clipboardData: { getData: () => text } })
  // An empty box counts as `_`, which keeps the positions readable: `2_____` is a 2 in the first
  // box.
  const values = () => boxes.map(({ element }) => element.value || '_').join('')
  // Gives -1 while none of the boxes has the focus.
  const focused = () => boxes.findIndex(({ element }) => element === document.activeElement)
  return { view, boxes, paste, values, focused }
}

test('a pasted text fills the boxes from the first one on', async () => {
  const { view, paste, values, focused } = open()
  // Pasted into the fourth box, yet the first one gets the 1; space and hyphen drop out.
  await paste(3, '12 34-56')
  expect([values(), focused()]).toEqual(['123456', 5])
  vi.advanceTimersByTime(149)
  expect(view.emitted('complete')).toBeUndefined()
  vi.advanceTimersByTime(1)
  expect(view.emitted('complete')).toHaveLength(1)

  // A shorter paste overwrites only the first two boxes, and the focus goes to the one after them.
  // No second `complete` follows.
  await paste(3, '98')
  expect([values(), focused()]).toEqual(['983456', 2])
  await paste(3, 'no digits')
  expect([values(), focused()]).toEqual(['983456', 0])
  vi.advanceTimersByTime(1000)
  expect(view.emitted('complete')).toHaveLength(1)
  view.unmount()
})

test('typing, going back and a refusal', async () => {
  const { view, boxes, values, focused } = open()
  await boxes[0]!.setValue('a')
  expect([values(), focused()]).toEqual(['______', -1])
  // Some phones' keyboards put two signs into one box.
  await boxes[0]!.setValue('12')
  await boxes[1]!.setValue('3')
  // Of the '12' the first box kept the later sign.
  expect([values(), focused()]).toEqual(['23____', 2])
  // The third box is empty, so Backspace clears the second one and moves there.
  await boxes[2]!.trigger('keydown', { key: 'Backspace' })
  expect([values(), focused()]).toEqual(['2_____', 1])
  await boxes[1]!.trigger('keydown', { key: 'ArrowLeft' })
  expect(focused()).toBe(0)

  // A phone fills in the whole code at once.
  await boxes[0]!.setValue('123456')
  expect(values()).toBe('123456')
  view.vm.showErrorShake()
  await view.vm.$nextTick()
  expect(boxes[5]!.classes()).toContain('otp-digit-error')
  vi.advanceTimersByTime(600)
  await view.vm.$nextTick()
  expect([values(), focused(), view.emitted('update:modelValue')!.at(-1)]).toEqual(['______', 0, ['']])
  view.unmount()
})
