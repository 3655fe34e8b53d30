/*
 * Keeps the ticks for the steps before a date and sends the confirmation. The page has one set of
 * ticks, so resetSafetyCheck has to run when a date is opened, or the ticks of the last one would
 * count for it.
 */
import { computed, reactive } from 'vue'
import { confirmSafety, safetyCheckOf } from '#core/dates/own-dates.ts'
import { asksSafetyCheck, safetySteps } from '#core/dates/safety.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import type { DateItem } from '../lists/item.ts'
import { sayFailed } from '../say-failed.ts'

const initial = () => safetySteps.map((text, n) => ({ id: n + 1, text, checked: false }))
/** The ticks of the date that is open. */
export const safety = reactive({ safetyItems: initial() })
export const confirming = underWay<DateItem['id']>()

export function resetSafetyCheck({ id, _raw }: DateItem) {
  safety.safetyItems = initial()
  if (asksSafetyCheck(_raw)) void safetyCheckOf(id).refresh()
}

export function showSafetyBanner({ id, _raw }: DateItem, now: number) {
  const { value, isLoading } = safetyCheckOf(id)
  // Hidden while the status is still being read, so it doesn't flash up for a check that was done.
  return asksSafetyCheck(_raw, now) && !value.value && !isLoading.value
}
export const allSafetyItemsChecked = computed(() => safety.safetyItems.every(({ checked }) => checked))

export async function completeSafetyCheck({ id }: DateItem) {
  // One open step is enough to send nothing.
  if (!allSafetyItemsChecked.value) return
  await confirming.run(id, async () => {
    try {
      const reply = await confirmSafety(id)
      // Just a literal true earns the extra words; without a reply the plain message is shown.
      const bonus = reply?.trust_bonus_awarded === true ? ' +2 trust score earned!' : ''
      useToast().show(`Safety check complete! Stay safe.${bonus}`, 'success')
    } catch (error) {
      sayFailed(error, 'Could not save safety check')
    }
  })
}
