/*
 * Checks when a dialog asks to be closed and that it cleans up after itself. A helper mounts one
 * dialog, tries each way out in turn and returns how often each asked; the table then compares
 * these counts for different props. The close handler is a mock that leaves the dialog open, so a
 * single mount serves all the tries.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { UNSEEN } from '#core/page/deaf-at-first.ts'
import DialogLayer from './DialogLayer.vue'

/** How many ways out of the dialog ask to close it. */
async function waysOut(props: Record<string, unknown>) {
  // Only performance is faked, so the test moves that clock by hand while timeouts and Vue's
  // updates stay real.
  vi.useFakeTimers({ toFake: ['performance'] })
  const onClose = vi.fn()
  const dialog = mount(DialogLayer, {
    props: { open: true, onClose, ...props },
    slots: { default: () => h('p', 'Sure?') },
    attachTo: document.body,
  })
  await nextTick()
  const layer = document.querySelector<HTMLElement>('[role=dialog]')!
  const asked = (...events: [target: EventTarget, event: Event][]) => {
    // Counts from zero for each gesture, so the results don't add up.
    onClose.mockClear()
    for (const [target, event] of events) target.dispatchEvent(event)
    return onClose.mock.calls.length
  }
  const event = (name: string, more = {}) => Object.assign(new Event(name, { bubbles: true }), more)
  const beside = () => asked([layer, event('pointerdown')], [layer, event('click')])
  // Taken before the clock moves: a press this early must not close the dialog, so every row
  // expects 0.
  const atOnce = beside()
  vi.advanceTimersByTime(UNSEEN)
  // In selection the press starts on the text and the click lands on the layer, as when text is
  // marked and the pointer slips out. It must not count as a press beside.
  const counts = {
    atOnce,
    beside: beside(),
    selection: asked([layer.querySelector('p')!, event('pointerdown')], [layer, event('click')]),
    escape: asked([layer, event('keydown', { key: 'Escape' })]),
    back: asked([window, new CustomEvent('close-topmost-sheet')]),
  }
  dialog.unmount()
  vi.useRealTimers()
  return counts
}

test.each([
  [{}, { atOnce: 0, beside: 1, selection: 0, escape: 1, back: 1 }],
  [{ held: true }, { atOnce: 0, beside: 0, selection: 0, escape: 1, back: 1 }],
  [{ backLeaves: true }, { atOnce: 0, beside: 1, selection: 0, escape: 0, back: 0 }],
])('a dialog with %j asks to close as often as it should', async (props, asked) => {
  expect(await waysOut(props)).toEqual(asked)
  // Holds only because the helper has unmounted the dialog: no sheet is left registered and the
  // page can scroll again.
  expect([window.__openSheets?.size, document.body.style.overflow]).toEqual([0, ''])
})

// The real transition is used in place of the test library's stub, so the button is still there
// while the dialog fades and a second press can reach it.
test('the second half of a double tap does nothing again while the dialog closes', async () => {
  const onClick = vi.fn()
  const dialog = mount(DialogLayer, {
    props: { open: true },
    slots: { default: () => h('button', { onClick }) },
    global: { stubs: { transition: false } },
    attachTo: document.body,
  })
  const button = document.querySelector<HTMLElement>('[role=dialog] button')!
  button.click()
  await dialog.setProps({ open: false })
  button.click()
  expect(onClick).toHaveBeenCalledOnce()
  dialog.unmount()
})
