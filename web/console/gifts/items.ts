import { computed, reactive } from 'vue'
import type { AdminGiftItem, AdminGiftItemWrite } from '#core/records/gifts.ts'
import { changedFields } from '#core/settings/changed-fields.ts'
import { useToast } from '#ui/useToast.ts'
import { newest } from '../frame/newest.ts'
import { sayNotLoaded } from '../frame/say.ts'
import { changeItem, createItem, disableItem, fetchItems } from './api.ts'

/** The fields as they are typed. */
const emptyForm = () => ({
  emoji: '',
  name: '',
  description: '',
  price_cents: '99',
  sort_order: '0',
  is_active: true,
})

export const gifts = reactive({
  items: [] as AdminGiftItem[],
  listLoading: false,
  /** What is shown could not be replaced by what was asked for. */
  failed: false,
  showForm: false,
  /** None: the form adds one. */
  editingItem: null as AdminGiftItem | null,
  formLoading: false,
  /** Gifts that are being changed in the list. */
  changing: new Set<number>(),
  form: emptyForm(),
})

const begin = newest()

/** `isAsked`: somebody wants to see it, and hears why not. */
export async function loadItems(isAsked = true) {
  const isNewest = begin()
  gifts.listLoading = true
  try {
    const items = await fetchItems()
    if (!isNewest()) return
    Object.assign(gifts, { items, failed: false })
  } catch (error) {
    if (!isNewest()) return
    gifts.failed = true
    if (isAsked) sayNotLoaded(error, 'Failed to load items', 'message')
  }
  gifts.listLoading = false
}

/** Reads the list anew, and tells whether one of these gifts is as it was wanted. */
async function isInList(isMeant: (item: AdminGiftItem) => boolean, wanted: Partial<AdminGiftItemWrite>) {
  await loadItems(false)
  const isSo = (item: AdminGiftItem) => isMeant(item) && !Object.keys(changedFields(wanted, item)).length
  return !gifts.failed && gifts.items.some(isSo)
}

/** Puts a changed gift in its place, and a new one first. */
function put({ id }: Partial<AdminGiftItem>, item: Partial<AdminGiftItem>) {
  const known = gifts.items.find(each => each.id === id)
  if (known) Object.assign(known, item)
  else if (item.id !== undefined) gifts.items.unshift(item as AdminGiftItem)
  // The reply said nothing, or a list is on its way that was made before.
  if (item.id === undefined || gifts.listLoading) void loadItems(false)
}

export function openAddForm() {
  Object.assign(gifts, { editingItem: null, form: emptyForm(), showForm: true })
}
export function openEditForm(item: AdminGiftItem) {
  const { emoji, name, description, price_cents, sort_order, is_active } = item
  gifts.editingItem = item
  gifts.form = {
    emoji: emoji || '',
    name: name || '',
    description: description || '',
    price_cents: String(price_cents || 99),
    sort_order: String(sort_order || 0),
    is_active: is_active !== false,
  }
  gifts.showForm = true
}
export function closeForm() {
  // What is on its way may still be refused, and then it is needed.
  if (!gifts.formLoading) gifts.showForm = false
}

/** 0 where what was typed is no price. */
export const typedPrice = computed(() => {
  const cents = Number(gifts.form.price_cents)
  return Number.isSafeInteger(cents) && cents > 0 ? cents : 0
})

function written() {
  const { emoji, name, description, sort_order } = gifts.form
  const order = Number(sort_order)
  return {
    emoji,
    name,
    price_cents: typedPrice.value,
    // Left out, an old one would stay.
    ...((description || gifts.editingItem?.description) && { description }),
    sort_order: Number.isSafeInteger(order) ? order : 0,
  } satisfies AdminGiftItemWrite
}

export async function saveItem() {
  const { editingItem: edited, form } = gifts
  const body = written()
  if (!body.name || !body.emoji || !body.price_cents || gifts.formLoading) return
  // The rest may have been changed by another administrator.
  const changes = edited && changedFields({ ...body, is_active: form.is_active }, edited)
  if (changes && !Object.keys(changes).length) return closeForm()
  gifts.formLoading = true
  const known = new Set(gifts.items.map(({ id }) => id))
  const how = {
    failed: 'Operation failed',
    again: saveItem,
    isDone: () => isInList(({ id }) => (edited ? id === edited.id : !known.has(id)), changes ?? body),
  }
  try {
    const reply = changes ? await changeItem(edited.id, changes, how) : await createItem(body, how)
    if (!reply) return
    put(edited ?? reply, reply)
    gifts.showForm = false
    useToast().show(edited ? 'Item updated' : 'Item created', 'success')
  } finally {
    gifts.formLoading = false
  }
}

/** A second press while the first is on its way does nothing. */
async function change({ id }: AdminGiftItem, run: () => Promise<unknown>) {
  if (gifts.changing.has(id)) return
  gifts.changing.add(id)
  try {
    await run()
  } finally {
    gifts.changing.delete(id)
  }
}

export const toggleActive = (item: AdminGiftItem) =>
  change(item, async () => {
    const is_active = !item.is_active
    const reply = await changeItem(
      item.id,
      { is_active },
      {
        failed: 'Failed to update item',
        again: () => toggleActive(item),
        isDone: () => isInList(({ id }) => id === item.id, { is_active }),
      },
    )
    if (!reply) return
    const changed = { id: item.id, is_active, ...reply }
    put(item, changed)
    useToast().show(changed.is_active ? 'Item activated' : 'Item deactivated', 'success')
  })

export function deleteItem(item: AdminGiftItem) {
  if (confirm(`Disable "${item.name}"? This will hide it from users. You can re-enable it later.`))
    return disable(item)
}
const disable = (item: AdminGiftItem): Promise<void> =>
  change(item, async () => {
    const how = {
      failed: 'Failed to delete item',
      again: () => disable(item),
      isDone: () => isInList(({ id }) => id === item.id, { is_active: false }),
    }
    if (!(await disableItem(item.id, how))) return
    gifts.items = gifts.items.filter(({ id }) => id !== item.id)
    useToast().show('Item disabled', 'success')
  })
