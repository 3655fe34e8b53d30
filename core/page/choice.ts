import { computed, onScopeDispose, type Ref, shallowRef } from 'vue'
import type { Reading } from './reading.ts'
import { sameSession } from './same-session.ts'
import { atSessionEnd } from './session-end.ts'

/**
 * For a switch: shows the last wish at once, and saves one after the other, so that the last one wins. `saved` is what
 * the service has.
 */
export function choice<T>(
  saved: { value: Readonly<Ref<T | undefined>> } & Pick<Reading<T>, 'attempt' | 'become'>,
  save: (wish: T) => Promise<unknown>,
) {
  const wish = shallowRef<{ value: T }>()
  const forget = () => {
    wish.value = undefined
  }
  onScopeDispose(atSessionEnd(forget), true)
  let last: Promise<unknown> = Promise.resolve()

  async function carryOut(mine: { value: T }): Promise<boolean> {
    const isLast = () => wish.value === mine
    if (!isLast()) return false
    const isMine = sameSession()
    try {
      await saved.attempt(
        () => save(mine.value),
        now => JSON.stringify(now) === JSON.stringify(mine.value),
      )
      if (isMine()) saved.become(mine.value)
      return isLast()
    } catch (error) {
      if (isLast()) throw error
      return false
    } finally {
      if (isLast()) wish.value = undefined
    }
  }

  return {
    value: computed(() => (wish.value ?? saved.value).value),
    /** Tells whether it was saved. One that another one has followed is not worth a word, whatever became of it. */
    choose(value: T): Promise<boolean> {
      const mine = { value }
      wish.value = mine
      const saving = last.then(() => carryOut(mine))
      last = saving.catch(() => {})
      return saving
    },
  }
}
