/*
 * Drives the gift list and its form against a played backend, and checks the bodies sent, the
 * toasts said and the state left behind. `gifts` and `stepUp` are shared by the whole module, so
 * the proof and the list are set anew before each test. The form is not: tests that need it open
 * it first.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { AdminGiftItem } from '#core/records/gifts.ts'
import { stepUp } from '../frame/step-up.ts'
import { playBackend } from '../test-backend.ts'
import { deleteItem, gifts, loadItems, openAddForm, openEditForm, saveItem, toggleActive } from './items.ts'

const rose: AdminGiftItem = {
  id: 2,
  emoji: '🌹',
  name: 'Rose',
  description: 'Red',
  price_cents: 200,
  is_active: true,
}
beforeEach(() => {
  // Without a token sendSensitive would open the password dialog and send nothing.
  stepUp.mfaSessionToken = 'proof'
  // A copy, because a change is written into the list's own entry and would otherwise alter `rose`
  // for later tests.
  gifts.items = [{ ...rose }]
})

test('what is sent of a gift that is added, and of one that is changed', async () => {
  const { asked, said } = playBackend({
    'POST gifts/items': ({ body }) => ({ id: 9, ...(body as object) }),
    'PATCH gifts/items/2': ({ body }) => ({ id: 2, ...(body as object) }),
  })
  openAddForm()
  // The fresh form has neither name nor emoji, so this stops before sending.
  await saveItem()
  Object.assign(gifts.form, { emoji: '🧁', name: 'Cupcake', sort_order: '', is_active: false })
  // '' counts as 0, and '0' and '-99' are not above zero; '0.5' and '1e99' are no safe integers.
  // typedPrice makes 0 of each, and saveItem stops there.
  for (const price of ['0', '', '-99', '0.5', '1e99']) {
    gifts.form.price_cents = price
    await saveItem()
  }
  expect(asked).toEqual([])
  gifts.form.price_cents = '250'
  // The first call sets formLoading before it waits for anything, so the second returns at once
  // and one POST goes out.
  await Promise.all([saveItem(), saveItem()])
  // A stored price of 0 is falsy, so the form offers 99. That differs from what is stored and is
  // sent as a change, like the sort order that `rose` lacks.
  openEditForm({ ...rose, price_cents: 0 })
  expect(gifts.form.price_cents).toBe('99')
  gifts.form.description = ''
  await saveItem()
  expect(asked.map(({ body }) => body)).toEqual([
    { emoji: '🧁', name: 'Cupcake', price_cents: 250, sort_order: 0 },
    // Or the old description would stay. What nobody changed here may have been changed elsewhere.
    { price_cents: 99, sort_order: 0, description: '' },
  ])
  // The added gift stands first. Its empty description was left out of the request, while the
  // emptied one of `rose` was sent as ''.
  expect(gifts.items.map(({ id, description }) => [id, description])).toEqual([
    [9, undefined],
    [2, ''],
  ])
  expect([said, gifts.showForm]).toEqual([['Item created', 'Item updated'], false])
})

test.each([
  ['refused', () => new Response('{"detail":[{"msg":"Too dear."}]}', { status: 422 }), 'Too dear.'],
  [
    'refused at length',
    () => new Response(`{"detail":"${'x'.repeat(101)}"}`, { status: 409 }),
    'Operation failed',
  ],
  [
    'lost',
    () => Promise.reject(new TypeError('Failed to fetch')),
    'No answer yet, so it may have gone through. Check before you try again.',
  ],
])('a gift whose answer is %s stays in the form, and the list looks again', async (_, reply, text) => {
  // Gift 3 is new in the list, but it is a Rose and not the Cupcake that was asked for. So isDone
  // doesn't take it for the gift whose answer failed, and the form stays open.
  const { said } = playBackend({
    'POST gifts/items': reply,
    'GET gifts/items': () => [rose, { ...rose, id: 3 }],
  })
  openAddForm()
  Object.assign(gifts.form, { emoji: '🧁', name: 'Cupcake' })
  await saveItem()
  expect(said).toEqual([text])
  expect(gifts).toMatchObject({ showForm: true, formLoading: false, form: { name: 'Cupcake' } })
  await vi.waitFor(() => expect(gifts.items).toHaveLength(2))
})

// After the lost answer isDone reads the list. Gift 3 was not known before and matches every field
// that was sent, so sendSensitive resolves to an empty object and saveItem goes on as after a
// success.
test('a gift whose answer is lost is added once', async () => {
  const { said } = playBackend({
    'POST gifts/items': () => Promise.reject(new TypeError('Failed to fetch')),
    'GET gifts/items': () => [rose, { id: 3, emoji: '🧁', name: 'Cupcake', price_cents: 99, sort_order: 0 }],
  })
  openAddForm()
  Object.assign(gifts.form, { emoji: '🧁', name: 'Cupcake' })
  await saveItem()
  expect([said, gifts.showForm]).toEqual([['Item created'], false])
})

// The wanted `is_active` is laid under the reply, so an empty reply leaves it standing. The second
// switch starts from the entry that the first one changed.
test('a switch says what it did, also when the reply says nothing', async () => {
  const { said, asked } = playBackend({ 'PATCH gifts/items/2': () => ({}) })
  await toggleActive(gifts.items[0]!)
  expect(gifts.items[0]!.is_active).toBe(false)
  await toggleActive(gifts.items[0]!)
  expect(said).toEqual(['Item deactivated', 'Item activated'])
  expect(asked.map(({ body }) => body)).toEqual([{ is_active: false }, { is_active: true }])
})

test('a gift is disabled after a yes only', async () => {
  // Even an empty reply is an object and thus truthy, which is what tells disable that it was
  // done.
  const { asked, said } = playBackend({ 'DELETE gifts/items/2': () => ({}) })
  const ask = vi.fn(() => false)
  vi.stubGlobal('confirm', ask)
  await deleteItem(gifts.items[0]!)
  expect(asked).toEqual([])
  ask.mockReturnValue(true)
  await deleteItem(gifts.items[0]!)
  expect(ask).toHaveBeenCalledWith(
    'Disable "Rose"? This will hide it from users. You can re-enable it later.',
  )
  expect([gifts.items, said]).toEqual([[], ['Item disabled']])
})

// The items are replaced only after a successful read, so a failure touches nothing but the flags.
// loadItems is called without an argument, so it also speaks up.
test('a list that can’t be read leaves the old one, and says so', async () => {
  const { said } = playBackend({ 'GET gifts/items': () => Promise.reject(new TypeError('Failed to fetch')) })
  await loadItems()
  expect(gifts).toMatchObject({ failed: true, listLoading: false, items: [rose] })
  expect(said).toEqual(['Failed to load items'])
})
