/*
 * Tests the shared controls, from picture sizes and the one-time code to buttons, selects, date
 * fields and pulling to refresh. Each test mounts the real component and drives it with DOM
 * events, then looks at its text, focus and emitted events. Time is faked throughout and stands
 * still until a test moves it, so delays can be checked to the millisecond.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest'
import { nextTick } from 'vue'
import AppButton from './AppButton.vue'
import CustomSelect from './CustomSelect.vue'
import DateTimeField from './DateTimeField.vue'
import { fitWithin } from './images.ts'
import OtpInput from './OtpInput.vue'
import PullToRefresh from './PullToRefresh.vue'

// Months count from 0 here, so this is 3 February 2025, 9:30 local time. The date field's earliest
// time below rests on it.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2025, 1, 3, 9, 30) }))
afterEach(() => void vi.useRealTimers())

// The longer side is brought down to 1080 and the other follows: 4000 × 3000 shrinks by 0.27 to
// 1080 × 810. A picture that already fits is not enlarged.
test.each([
  [4000, 3000, [1080, 810]],
  [3000, 4000, [810, 1080]],
  [2000, 2000, [1080, 1080]],
  [800, 600, [800, 600]],
])('a picture of %i × %i is sent as %j', (width, height, size) =>
  expect(fitWithin(width, height, 1080)).toEqual(size),
)

describe('one-time code', () => {
  const make = async (props = {}) => {
    // Must be attached to the document, or its boxes couldn't take the focus.
    const input = mount(OtpInput, { props, attachTo: document.body })
    await nextTick()
    return input
  }
  const digits = (input: Awaited<ReturnType<typeof make>>) =>
    input.findAll('input').map(box => box.element.value)
  // Gives -1 when no box has the focus.
  const focused = (input: Awaited<ReturnType<typeof make>>) =>
    input.findAll('input').findIndex(box => box.element === document.activeElement)

  it('takes digits one by one and goes back with the delete key', async () => {
    const input = await make()
    const boxes = input.findAll('input')
    await boxes[0]!.setValue('a')
    // A letter is not taken, so the focus stays where it was.
    expect(focused(input)).toBe(0)
    await boxes[0]!.setValue('7')
    // A second digit typed into a filled box replaces the first: 7 becomes 8.
    await boxes[0]!.setValue('78')
    await boxes[1]!.setValue('1')
    expect(digits(input)).toEqual(['8', '1', '', '', '', ''])
    // The third box is empty, so the delete key clears the one before it and moves the focus
    // there.
    await boxes[2]!.trigger('keydown', { key: 'Backspace' })
    expect(digits(input)).toEqual(['8', '', '', '', '', ''])
    expect(focused(input)).toBe(1)
    expect(input.emitted('update:modelValue')?.at(-1)).toEqual(['8'])
    await boxes[1]!.trigger('keydown', { key: 'ArrowLeft' })
    expect(focused(input)).toBe(0)
    input.unmount()
  })

  // The pasted text has a dash and a space, which must be dropped. The phone's own filling puts
  // all six digits into the first box at once.
  it.each([
    [
      'pasted',
      (box: { trigger: (name: string, event: object) => unknown }) =>
        box.trigger('paste', { clipboardData: { getData: () => '123-4 56' } }),
    ],
    ['filled in by the phone', (box: { setValue: (text: string) => unknown }) => box.setValue('123456')],
  ])('spreads a code that is %s', async (_, enter) => {
    const input = await make()
    await enter(input.findAll('input')[0]!)
    expect(digits(input).join('')).toBe('123456')
    // The boxes are full, yet the code is reported only after a short delay, within 200 ms, and
    // once.
    expect(input.emitted('complete')).toBeUndefined()
    vi.advanceTimersByTime(200)
    expect(input.emitted('complete')).toEqual([['123456']])
    input.unmount()
  })

  it('empties itself after a refusal', async () => {
    const input = await make({ modelValue: '123456' })
    await input.setProps({ error: true })
    // The refused code stays readable for a moment before the boxes are emptied.
    expect(digits(input).join('')).toBe('123456')
    // The async form also lets promises run between timers, so Vue has updated the boxes by the
    // time they are read.
    await vi.advanceTimersByTimeAsync(600)
    expect(digits(input).join('')).toBe('')
    expect(focused(input)).toBe(0)
    input.unmount()
  })
})

test('a busy button keeps the focus, but takes no press and sends no form', async () => {
  const pressed = vi.fn()
  // Preventing the default keeps the test's document from trying to send the form for real.
  const sent = vi.fn((event: Event) => event.preventDefault())
  const form = document.createElement('form')
  form.addEventListener('submit', sent)
  document.body.append(form)
  const options = {
    props: { type: 'submit' },
    attrs: { onClick: pressed },
    slots: { default: 'Send' },
  } as const
  // Mounted inside the form, since a submit button sends only the form it belongs to.
  const button = mount(AppButton, { ...options, attachTo: form })
  button.element.focus()
  button.element.click()
  await button.setProps({ busy: true })
  button.element.click()
  // A press usually lands on the label inside, so that way must be closed as well. Both counts of
  // 1 come from the click before the button was busy.
  button.element.querySelector('span')!.click()
  expect([pressed.mock.calls.length, sent.mock.calls.length]).toEqual([1, 1])
  expect(document.activeElement).toBe(button.element)
  button.unmount()
  form.remove()
})

test('a select compares strictly, sends both events and closes on a press elsewhere', async () => {
  const options = [{ value: '5', label: 'Five' }]
  const select = mount(CustomSelect, {
    props: { modelValue: 5 as unknown, options },
    attachTo: document.body,
  })
  const face = select.get('[role=combobox]')
  // The value is the number 5 and the option the string '5', so nothing matches and the
  // placeholder shows.
  expect(face.text()).toContain('Select...')
  await face.trigger('click')
  expect(face.attributes('aria-expanded')).toBe('true')
  // Sent to the body, outside the select, which has to listen beyond its own element to notice it.
  document.body.dispatchEvent(new Event('pointerdown'))
  await nextTick()
  expect(face.attributes('aria-expanded')).toBe('false')
  // The list is closed at this point: the arrow opens it and Enter takes the option, which emits
  // the string '5'.
  await face.trigger('keydown', { key: 'ArrowDown' })
  await face.trigger('keydown', { key: 'Enter' })
  expect(Object.keys(select.emitted())).toEqual(expect.arrayContaining(['update:modelValue', 'change']))
  expect(select.emitted('change')).toEqual([['5']])
  select.unmount()
})

// Without a min, the earliest time is now, 3 February 9:30, and a given min takes its place.
// Neither a field for time alone nor one that allows the past has a limit. A value that is no date
// is shown as it is.
test.each([
  [{ modelValue: '2025-02-14T19:30' }, 'Fri, Feb 14 · 7:30 PM', '2025-02-03T09:30'],
  [{ modelValue: '07:05', mode: 'time' as const }, '7:05 AM', undefined],
  [{ modelValue: 'soon', allowPast: true }, 'soon', undefined],
  [{ min: '2025-01-01T00:00' }, 'Select date and time', '2025-01-01T00:00'],
])('a date field with %j reads "%s"', (props, text, earliest) => {
  const field = mount(DateTimeField, { props })
  // Time formats may put a special narrow space before AM or PM, so any kind of space is made
  // plain first.
  expect(field.get('.text').text().replace(/\s/g, ' ')).toBe(text)
  expect(field.get('input').attributes('min')).toBe(earliest)
})

test('a pull of 200 px refreshes, a shorter one does not, and a second one waits', async () => {
  // Set anew when a refresh starts, so the test decides when it ends. It ends by failing, which
  // must take the spinner away just as success would.
  let finish = () => {}
  const onRefresh = vi.fn(
    () => new Promise<void>((_, reject) => (finish = () => reject(new Error('offline')))),
  )
  const slots = { default: '<div><ul></ul></div>' }
  const wrapper = mount(PullToRefresh, { props: { onRefresh }, slots, attachTo: document.body })
  await nextTick()
  const list = wrapper.get('ul').element
  const touch = (name: string, y: number) =>
    list.dispatchEvent(Object.assign(new Event(name, { bubbles: true }), { touches: [{ clientY: y }] }))
  // Reads the text while the finger is still down, since lifting it changes what is shown.
  const pull = async (way: number) => {
    touch('touchstart', 100)
    touch('touchmove', 100 + way)
    await nextTick()
    const told = wrapper.text()
    touch('touchend', 0)
    await nextTick()
    return told
  }
  // A list that was scrolled comes back first.
  list.scrollTop = 50
  expect(await pull(300)).toBe('')
  list.scrollTop = 0
  expect(await pull(190)).toContain('Pull to refresh')
  expect(onRefresh).not.toHaveBeenCalled()
  expect(await pull(200)).toContain('Release to refresh')
  // The refresh from the pull of 200 px is still running, so this one must not start another and
  // the count stays at 1.
  await pull(300)
  expect(onRefresh).toHaveBeenCalledTimes(1)
  finish()
  await vi.runAllTimersAsync()
  expect(wrapper.find('.app-spinner').exists()).toBe(false)

  // A placeholder that gives way under the finger keeps the finger's events to itself.
  touch('touchstart', 100)
  touch('touchmove', 250)
  // Once the list is out of the document, its touchend no longer bubbles up to the wrapper, so a
  // listener on the wrapper alone would never learn that the pull has ended.
  list.remove()
  touch('touchend', 0)
  await nextTick()
  expect(wrapper.text()).toBe('')
  wrapper.unmount()
})
