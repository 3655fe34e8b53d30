import { computed, reactive } from 'vue'
import { asksSafetyCheck, safetySteps } from '#core/dates/safety.ts'
import { useToast } from '#ui/useToast.ts'
import { confirmSafety, type DateId, fetchSafetyCheck, Refused } from '../api.ts'
import type { DateItem } from '../lists/item.ts'

const initial = () => ({
  safetyItems: safetySteps.map((text, n) => ({ id: n + 1, text, checked: false })),
  safetyCheckCompleted: false,
  safetyCheckSaving: false,
})
/** The check of the date that is open. */
export const safety = reactive(initial())

/** Counts the dates that were opened: an answer belongs to one of them. */
let opened = 0

export function resetSafetyCheck(item: DateItem | undefined) {
  const now = ++opened
  Object.assign(safety, initial())
  if (item?.context !== 'SCHEDULED' || item.status !== 'Scheduled') return
  fetchSafetyCheck(item.id).then(
    reply => {
      if (now === opened && reply?.completed) safety.safetyCheckCompleted = true
    },
    () => {},
  )
}

export const showSafetyBanner = (item: DateItem, now: number) =>
  item.context === 'SCHEDULED' && asksSafetyCheck(item._raw, now) && !safety.safetyCheckCompleted
export const allSafetyItemsChecked = computed(() => safety.safetyItems.every(({ checked }) => checked))

/** When the answer got lost, the date itself tells whether the check is there. */
async function confirm(id: DateId) {
  try {
    return await confirmSafety(id)
  } catch (error) {
    if (error instanceof Refused || !(await fetchSafetyCheck(id)).completed) throw error
  }
}

export async function completeSafetyCheck(item: DateItem) {
  if (!allSafetyItemsChecked.value || safety.safetyCheckSaving) return
  const now = opened
  safety.safetyCheckSaving = true
  try {
    const reply = await confirm(item.id)
    if (now === opened) safety.safetyCheckCompleted = true
    const bonus = reply?.trust_bonus_awarded === true ? ' +2 trust score earned!' : ''
    useToast().show(`Safety check complete! Stay safe.${bonus}`, 'success')
  } catch {
    useToast().show('Could not save safety check', 'error')
  } finally {
    if (now === opened) safety.safetyCheckSaving = false
  }
}
