/*
 * Mounts small dialogs in the document and checks which one holds the focus, and which can be
 * reached, as they open and close in different orders. Each dialog takes part in the focus
 * handling and is listed as an open sheet, with its level as its z-index. The tests change
 * reactive state, wait a tick for the page to follow, and then read the active element and the
 * `inert` attributes.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { defineComponent, h, nextTick, reactive, ref, useTemplateRef } from 'vue'
import { useOpenSheet } from './sheets.ts'
import { useDialogFocus } from './useDialogFocus.ts'

const Dialog = defineComponent({
  props: { name: { type: String, required: true }, level: { type: Number, required: true } },
  emits: ['close'],
  setup(props, { emit }) {
    // The returned `onKey` is not bound here, so keys reach a dialog through its listener on the
    // window, which takes those that land on the body.
    useDialogFocus(useTemplateRef<HTMLElement>('dialog'))
    useOpenSheet(
      props.name,
      () => true,
      () => emit('close'),
      props.level,
    )
    return () => h('div', { ref: 'dialog', tabindex: -1, id: props.name, style: `z-index: ${props.level}` })
  },
})

it('keeps the focus in what lies on top, and gives it back layer by layer', async () => {
  const open = reactive({ sheet: false, call: false, match: false })
  const levels = { sheet: 100, call: 300, match: 200 }
  const names = Object.keys(levels) as (keyof typeof levels)[]
  mount(
    () => [
      h('div', { class: 'screens' }, h('button', { id: 'opener' })),
      names.map(name => open[name] && h(Dialog, { key: name, name, level: levels[name] })),
    ],
    { attachTo: document.body },
  )
  document.getElementById('opener')!.focus()
  const seen = async (changes: Partial<typeof open>) => {
    Object.assign(open, changes)
    // The focus moves in a watcher that runs after the page is patched, and this tick covers both.
    await nextTick()
    const reachable = names.filter(
      name => open[name] && !document.getElementById(name)!.hasAttribute('inert'),
    )
    // The focused id comes first, then the open dialogs without `inert`: ['call', 'call'] means
    // that the call has the focus and no other open dialog can be reached.
    return [document.activeElement?.id, ...reachable]
  }
  expect(await seen({ sheet: true })).toEqual(['sheet', 'sheet'])
  expect(document.querySelector('.screens')!.hasAttribute('inert')).toBe(true)
  expect(await seen({ call: true })).toEqual(['call', 'call'])
  // It arrives during the call.
  expect(await seen({ match: true })).toEqual(['call', 'call'])
  expect(await seen({ call: false })).toEqual(['match', 'match'])
  expect(await seen({ match: false })).toEqual(['sheet', 'sheet'])
  expect(await seen({ sheet: false })).toEqual(['opener'])
  expect(document.querySelector('.screens')!.hasAttribute('inert')).toBe(false)
})

it('gives the focus back to a pressed button, also where that never had it', async () => {
  const open = ref(false)
  const page = mount(
    () => [
      h('main', { tabindex: -1 }, h('button', { id: 'pressed' }, h('i'))),
      open.value && h(Dialog, { name: 'sheet', level: 100 }),
    ],
    { attachTo: document.body },
  )
  const main = document.querySelector('main')!
  const openAndClose = async () => {
    // With the focus on `main`, a return to the button can come from the press alone.
    main.focus()
    for (const wanted of [true, false]) {
      open.value = wanted
      await nextTick()
    }
    return document.activeElement
  }
  const press = new Event('pointerdown', { bubbles: true })
  // The press lands on the icon, yet the button around it has to get the focus.
  document.querySelector('i')!.dispatchEvent(press)
  expect(await openAndClose()).toBe(document.getElementById('pressed'))
  // Whoever goes on by keyboard comes from somewhere else.
  document.body.dispatchEvent(new Event('keydown', { bubbles: true }))
  expect(await openAndClose()).toBe(main)
  page.unmount()
})

it('goes by what is seen: at the same height, the later one in the page lies on top', async () => {
  const open = reactive({ first: false, last: true })
  const show = (name: 'first' | 'last') => open[name] && h(Dialog, { key: name, name, level: 100 })
  const page = mount(() => [show('first'), show('last')], { attachTo: document.body })
  await nextTick()
  // It opens later but stands earlier in the page, at the same level of 100, so `last` keeps the
  // focus.
  open.first = true
  await nextTick()
  const isInert = (id: string) => document.getElementById(id)!.hasAttribute('inert')
  expect([document.activeElement?.id, isInert('first'), isInert('last')]).toEqual(['last', true, false])
  page.unmount()
})

it('closes the upper one with Escape, also when what had the focus is gone', async () => {
  const open = ref(['sheet', 'question'])
  const close = (name: string) => {
    open.value = open.value.filter(other => other !== name)
  }
  const page = mount(
    () => open.value.map(name => h(Dialog, { key: name, name, level: 100, onClose: () => close(name) })),
    { attachTo: document.body },
  )
  await nextTick()
  for (const left of [['sheet'], []]) {
    ;(document.activeElement as HTMLElement).blur()
    // After the blur the key lands on the body, and both dialogs listen on the window. The lower
    // one is inert and has to ignore it, so one press takes away one name: two become ['sheet'],
    // then none.
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
    expect(open.value).toEqual(left)
    await nextTick()
  }
  page.unmount()
})

it('gives the focus back past a sheet that has closed meanwhile', async () => {
  const open = ref<string[]>([])
  const page = mount(
    () => [h('button', { id: 'first' }), open.value.map(name => h(Dialog, { key: name, name, level: 100 }))],
    { attachTo: document.body },
  )
  document.getElementById('first')!.focus()
  // The question opens from the sheet, and then the sheet goes first. When the question closes,
  // the place it came from has left the page, so the focus goes back one step further, to the
  // button.
  for (const names of [['sheet'], ['sheet', 'question'], ['question'], []]) {
    open.value = names
    await nextTick()
  }
  expect(document.activeElement?.id).toBe('first')
  page.unmount()
})
