import { computed, ref } from 'vue'
import { choice } from '../page/choice.ts'
import { reading } from '../page/reading.ts'
import { atSessionEnd } from '../page/session-end.ts'
import * as api from './api.ts'
import { MAX_STATUSES } from './filters.ts'

export { MAX_STATUSES }

/** What people can say that they are open to. */
export const catalogue = reading(api.fetchStatuses)
/** What the person says. Others see it. */
export const ownStatuses = reading(api.fetchOwnStatuses)

const kept = choice(ownStatuses, api.saveOwnStatuses)
/** With the other filters: others go on seeing what is stored. */
const isLeftOut = ref(false)
atSessionEnd(() => {
  isLeftOut.value = false
})

/** By which of them the person searches. */
export const interests = computed(() => (isLeftOut.value ? [] : (kept.value.value ?? [])))
export function leaveOutInterests() {
  isLeftOut.value = true
}

/**
 * Changes what others see, which shows at once. Every save replaces the whole list: none goes out before it has been
 * read. Rejects when it isn't saved.
 */
export async function changeInterests(change: (names: readonly string[]) => readonly string[]) {
  if (!ownStatuses.value.value && !(await ownStatuses.read())) throw ownStatuses.error.value
  const names = change(interests.value)
  isLeftOut.value = false
  await kept.choose(names.slice(0, MAX_STATUSES))
}
export const switchStatus = (names: readonly string[], name: string) =>
  names.includes(name) ? names.filter(other => other !== name) : [...names, name]
