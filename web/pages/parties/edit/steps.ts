import { editing, STEPS } from './editing.ts'
import { faultsIn } from './form.ts'
import { hasPhoto } from './media/media.ts'

/** Adds what was typed. */
export function addBringItem() {
  const { createForm } = editing
  const item = createForm.newBringItem.trim()
  if (createForm.bring_items.includes(item)) {
    window.ToastUtils?.show('Item already added', 'warning')
    return
  }
  if (item) createForm.bring_items = [...createForm.bring_items, item]
  createForm.newBringItem = ''
}
export function addQuickBringItem(item: string) {
  const { createForm } = editing
  if (!createForm.bring_items.includes(item)) createForm.bring_items = [...createForm.bring_items, item]
}
export function removeBringItem(index: number) {
  const { createForm } = editing
  createForm.bring_items = createForm.bring_items.filter((_, n) => n !== index)
}

/** Tells whether a step is as it should be, else says why not. */
export function validateCreateStep(step: number): boolean {
  const { createForm, before } = editing
  const typed = createForm.newBringItem.trim()
  // What stands in the field is meant, too.
  if (step === STEPS && typed) {
    addQuickBringItem(typed)
    createForm.newBringItem = ''
  }
  const faults = faultsIn(step, createForm, editing.hasPicture || hasPhoto.value, before)
  editing.faults = faults
  if (!faults[0]) return true
  editing.refusals++
  // It goes for the next one, and soon by itself: the field says it, too.
  window.ToastUtils?.showOnce(faults[0].text, 'error')
  return false
}
/** What has been put right needs no line any more. */
export function recheck() {
  if (!editing.faults.length) return
  const { createStep, createForm, hasPicture, before } = editing
  const left = faultsIn(createStep, createForm, hasPicture || hasPhoto.value, before)
  editing.faults = editing.faults.filter(({ field }) => left.some(fault => fault.field === field))
}

export function nextCreateStep() {
  if (validateCreateStep(editing.createStep)) editing.createStep = Math.min(editing.createStep + 1, STEPS)
}
export function prevCreateStep() {
  editing.faults = []
  editing.createStep = Math.max(1, editing.createStep - 1)
}
