/*
 * Drives mounted sheets, and the list of open layers behind them, with made-up pointer, touch and
 * focus events, and reads the outcome from the page, the emitted values and the counters on
 * `window`. Time is faked, so a test lets a movement finish with `settled` before it looks. The
 * list, the scroll locks and the two keyboard refs are shared: `resetSheets` runs before each
 * test, but one that changes the refs has to put them back itself.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { defineComponent, h, nextTick, type Ref, ref, type VNode } from 'vue'
import BottomSheet from './BottomSheet.vue'
import { setHost } from './host.ts'
import { provideInFront } from './screen.ts'
import { resetSheets, useOpenSheet } from './sheets.ts'

const keyboard = { keyboardHeight: ref(0), windowHeight: ref(1000) }
setHost({ useKeyboard: () => keyboard })

beforeEach(() => {
  vi.useFakeTimers()
  // Leaves the entries of overlays alone, and a sheet from `open` is one, having no screen around
  // it. A test that didn't unmount its sheets would hand them on to the next.
  resetSheets()
})
afterEach(() => void vi.useRealTimers())

const settled = () => vi.advanceTimersByTimeAsync(400)
/**
 * Hands each new `modelValue` back as a prop, as `v-model` would; without that a sheet could ask
 * to close but would stay open.
 */
async function open(props = {}) {
  const sheet = mount(BottomSheet, {
    props: {
      modelValue: true,
      'onUpdate:modelValue': (modelValue?: boolean) => sheet.setProps({ modelValue }),
      ...props,
    },
    slots: { default: '<input type="date" /><input type="text" />' },
    attachTo: document.body,
  })
  await settled()
  return sheet
}
const part = (name: string) => document.querySelector<HTMLElement>(`.bottom-sheet ${name}`)!
const pointer = (target: EventTarget, name: string, clientY: number) =>
  target.dispatchEvent(
    Object.assign(new Event(name, { bubbles: true }), { pointerId: 1, clientX: 0, clientY }),
  )
const locks = () => [window.__luScrollLocks, document.body.style.overflow]

test.each([
  { from: 1, way: 300, ms: 500, to: 0 },
  { from: 0, way: 300, ms: 500, to: 'closed' },
  { from: 1, way: 328, ms: 2000, to: 0 },
  { from: 1, way: 312, ms: 2000, to: 1 },
  { from: 0, way: 164, ms: 2000, to: 'closed' },
  { from: 0, way: -100, ms: 200, to: 1 },
  { from: 0, way: -100, ms: 500, to: 0 },
  { from: 1, way: -100, ms: 200, to: 1 },
])('a drag from height $from by $way px in $ms ms ends at $to', async ({ from, way, ms, to }) => {
  const sheet = await open({ initialSnap: from })
  pointer(part('.handle'), 'pointerdown', 400)
  vi.advanceTimersByTime(ms)
  pointer(window, 'pointermove', 400 + way)
  expect(part('.sheet').style.transform).toBe(`translateY(${Math.max(0, way)}px)`)
  pointer(window, 'pointerup', 400 + way)
  await settled()
  expect(sheet.props('modelValue')).toBe(to !== 'closed')
  expect(sheet.emitted('snap')).toEqual(to === from || to === 'closed' ? undefined : [[to]])
  if (to !== 'closed') {
    expect(part('.sheet').style.height).toBe(to ? '800px' : '400px')
    expect(part('.sheet').style.transform).toBe('')
  }
  sheet.unmount()
})

// A sheet without a backdrop is in the list but locks nothing, hence three entries and two locks.
// `second` is unmounted while it is open, and has to give its lock back as it goes.
it('keeps the page still until the last sheet has closed', async () => {
  const [first, second, free] = [await open(), await open(), await open({ noBackdrop: true })]
  expect([window.__openSheets?.size, ...locks()]).toEqual([3, 2, 'hidden'])
  await first.setProps({ modelValue: false })
  expect(locks()).toEqual([1, 'hidden'])
  second.unmount()
  free.unmount()
  expect([window.__openSheets?.size, ...locks()]).toEqual([0, 0, ''])
  first.unmount()
})

it('forgets the sheets of a screen that goes, and keeps what lies over all screens', async () => {
  const inFront = ref(true)
  const screen = screenWith(inFront, () => h(BottomSheet, { modelValue: true, sheetId: 'of the screen' }))
  const call = await open({ sheetId: 'call' })
  resetSheets()
  expect([...window.__openSheets!]).toEqual(['call'])
  call.unmount()
  expect([...window.__openSheets!]).toEqual([])
  screen.unmount()
})

it('closes the topmost sheet for the back button', async () => {
  const [below, above] = [await open(), await open()]
  const back = () => window.dispatchEvent(new CustomEvent('close-topmost-sheet'))
  back()
  await settled()
  expect([below.props('modelValue'), above.props('modelValue')]).toEqual([true, false])
  back()
  await settled()
  expect(below.props('modelValue')).toBe(false)
  below.unmount()
  above.unmount()
})

// Layers without a level come first, then 1322, then 1340, and equals keep the order in which they
// were opened. So `next sheet`, opened last, is second in the list, and `more` lies above `call`.
test('the list goes by what is seen, not by what came first', () => {
  const closed: string[] = []
  const layer = (id: string, level?: number) =>
    mount(
      defineComponent(() => {
        useOpenSheet(
          id,
          () => true,
          () => closed.push(id),
          level,
        )
        return () => null
      }),
    )
  const all = [
    layer('sheet'),
    layer('call', 1340),
    layer('more', 1340),
    layer('match', 1322),
    layer('next sheet'),
  ]
  expect([...window.__openSheets!]).toEqual(['sheet', 'next sheet', 'match', 'call', 'more'])
  window.dispatchEvent(new CustomEvent('close-topmost-sheet'))
  expect(closed).toEqual(['more'])
  for (const one of all) one.unmount()
})

it('stays for a drag that comes back to its start', async () => {
  const sheet = await open()
  pointer(part('.handle'), 'pointerdown', 400)
  pointer(window, 'pointermove', 520)
  vi.advanceTimersByTime(500)
  pointer(window, 'pointerup', 402)
  // A browser follows the lifted pointer with a click, which must not count as a tap on the handle
  // after a drag.
  part('.handle').dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }))
  await settled()
  expect(sheet.props('modelValue')).toBe(true)
  sheet.unmount()
})

it('closes for a tap on its backdrop, but not for the tap that opened it, nor for a swipe', async () => {
  const sheet = await open()
  const tap = async (end: number) => {
    pointer(part('.backdrop'), 'pointerdown', 100)
    pointer(part('.backdrop'), 'pointerup', end)
    await settled()
    return sheet.props('modelValue')
  }
  // Twelve pixels of travel make a swipe, eleven still a tap.
  expect(await tap(112)).toBe(true)
  expect(await tap(111)).toBe(false)
  // Waits for the rendering only. No fake time passes, so the next tap comes right upon the
  // opening and is ignored.
  await sheet.setProps({ modelValue: true })
  expect(await tap(100)).toBe(true)
  sheet.unmount()
})

it('stands on the keyboard and shows the field that is being filled in', async () => {
  const sheet = await open()
  const scrolled = vi.spyOn(Element.prototype, 'scrollIntoView').mockImplementation(() => {})
  const [date, text] = document.querySelectorAll('.bottom-sheet input') as unknown as HTMLInputElement[]
  text!.focus()
  // With no keyboard up, a focused text field isn't scrolled to, even after a whole second. The
  // date field is, within 80 ms, though the keyboard's height stays 0.
  await vi.advanceTimersByTimeAsync(1000)
  expect(scrolled).not.toHaveBeenCalled()
  date!.focus()
  await vi.advanceTimersByTimeAsync(80)
  expect(scrolled).toHaveBeenCalledTimes(1)
  text!.focus()
  Object.assign(keyboard.keyboardHeight, { value: 300 })
  keyboard.windowHeight.value = 700
  await vi.advanceTimersByTimeAsync(260)
  expect(scrolled).toHaveBeenCalledTimes(2)
  expect(part('.sheet').style.height).toBe('656px')
  keyboard.keyboardHeight.value = 0
  keyboard.windowHeight.value = 1000
  sheet.unmount()
})

it('has room for more than its buttons on a phone held sideways', async () => {
  keyboard.windowHeight.value = 390
  const sheet = await open()
  // At the 0.8 that gives 800 of 1000 px, a window of 390 would leave 312. It counts as low, so
  // the sheet gets min(320, 390 - 44) = 320.
  expect(part('.sheet').style.height).toBe('320px')
  keyboard.windowHeight.value = 1000
  sheet.unmount()
})

it('lets go of the finger after a second one has touched it', async () => {
  const sheet = await open()
  const touch = (name: string, ...places: number[]) =>
    part('.content').dispatchEvent(
      Object.assign(new Event(name), { touches: places.map(clientY => ({ clientX: 0, clientY })) }),
    )
  touch('touchstart', 100)
  for (const place of [110, 150]) touch('touchmove', place)
  touch('touchstart', 150, 600)
  // The shift counts from the first move, at 110, so 150 makes 40 and not 50. The second finger,
  // at 600, adds nothing to it.
  expect(part('.sheet').style.transform).toBe('translateY(40px)')
  vi.advanceTimersByTime(1000)
  touch('touchend', 150)
  await settled()
  expect([sheet.props('modelValue'), part('.sheet').style.transform]).toEqual([true, ''])
  sheet.unmount()
})

it('asks before written words go, and goes when that is meant', async () => {
  const sheet = await open()
  const field = Object.assign(document.createElement('textarea'), { value: '' })
  part('.content').append(field)
  // The field is empty when it gets the focus and filled afterwards, as if somebody had typed into
  // it.
  field.focus()
  field.value = 'Half a thought'
  const back = () => window.dispatchEvent(new CustomEvent('close-topmost-sheet'))
  const question = () =>
    [...document.querySelectorAll('[role=dialog] button')].filter(b => b.textContent === 'Leave')
  back()
  await settled()
  expect([sheet.props('modelValue'), question().length]).toEqual([true, 1])
  // Back closes the question, not the sheet.
  back()
  await settled()
  expect([sheet.props('modelValue'), question().length]).toEqual([true, 0])
  back()
  await settled()
  ;(question()[0] as HTMLElement).click()
  await settled()
  expect(sheet.props('modelValue')).toBe(false)
  sheet.unmount()
})

/**
 * Stands in for a screen. As it provides `inFront`, sheets inside it don't count as lying over all
 * screens, and `resetSheets` drops their entries.
 */
const screenWith = (inFront: Ref<boolean>, sheet: () => VNode) =>
  mount(
    defineComponent(() => {
      provideInFront(inFront)
      return sheet
    }),
    { attachTo: document.body },
  )

it('stays closed when its screen goes while it closes', async () => {
  const inFront = ref(true)
  const isOpen = ref<boolean | undefined>(true)
  const screen = screenWith(inFront, () =>
    h(BottomSheet, {
      modelValue: isOpen.value,
      'onUpdate:modelValue': value => {
        isOpen.value = value
      },
    }),
  )
  await settled()
  window.dispatchEvent(new CustomEvent('close-topmost-sheet'))
  // Follows the closing without a wait, so the screen goes while the sheet is still on its way
  // out.
  inFront.value = false
  await settled()
  expect([isOpen.value, document.querySelector('.bottom-sheet')]).toEqual([false, null])
  screen.unmount()
})

it('hides with its screen, and comes back with what was typed', async () => {
  const inFront = ref(true)
  const screen = screenWith(inFront, () => h(BottomSheet, { modelValue: true }, () => h('input')))
  await settled()
  // Written into the element alone, not into any state: the word survives only if the same input
  // is kept while the sheet is hidden.
  document.querySelector<HTMLInputElement>('.bottom-sheet input')!.value = 'Saturday'
  inFront.value = false
  await nextTick()
  expect([window.__openSheets?.size, ...locks()]).toEqual([0, 0, ''])
  await settled()
  expect(document.querySelector('.bottom-sheet.visible')).toBeNull()
  inFront.value = true
  await settled()
  expect(document.querySelector<HTMLInputElement>('.bottom-sheet.visible input')!.value).toBe('Saturday')
  expect(locks()).toEqual([1, 'hidden'])
  screen.unmount()
})
