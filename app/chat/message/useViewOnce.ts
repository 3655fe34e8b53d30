import { onScopeDispose, ref } from 'vue'
import type { ChatMessage } from '#core/records/chat.ts'
import { wasLookedAt } from './looks.ts'

/** Seconds that the service keeps what was looked at. */
const KEPT = 30

/** What can be looked at once stays covered until somebody wants to see it. `tell` runs with the first look. */
export function useViewOnce(
  { id, is_self_destruct, read_at, _revealed, is_mine }: ChatMessage,
  tell: () => void,
) {
  const isCovered = ref(!!is_self_destruct && !read_at && !_revealed && !wasLookedAt(id))
  const secondsLeft = ref(0)
  let ticking: ReturnType<typeof setInterval> | undefined
  onScopeDispose(() => clearInterval(ticking))

  function reveal() {
    if (!isCovered.value) return
    isCovered.value = false
    tell()
    // Nothing goes because its writer looks at it.
    if (is_mine) return
    secondsLeft.value = KEPT
    ticking = setInterval(() => {
      secondsLeft.value--
      if (!secondsLeft.value) clearInterval(ticking)
    }, 1000)
  }
  return { isCovered, secondsLeft, reveal }
}
