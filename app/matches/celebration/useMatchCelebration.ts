import { readonly, ref, shallowReadonly, shallowRef } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'

export interface MatchCelebrationData {
  /** The other person's profile secure id, or the user id where that is missing. */
  theirId: string | number | null
  theirName: string
  theirPhoto?: string | null
  myPhoto?: string | null
}

/** How long the closing transition still needs the names and photos. */
const CLOSING_MS = 400

const visible = ref(false)
const matchData = shallowRef<MatchCelebrationData | null>(null)
let clearing: ReturnType<typeof setTimeout> | undefined

function showCelebration(match: MatchCelebrationData) {
  clearTimeout(clearing)
  matchData.value = match
  visible.value = true
}

function hideCelebration() {
  visible.value = false
  clearTimeout(clearing)
  clearing = setTimeout(() => {
    matchData.value = null
  }, CLOSING_MS)
}
atSessionEnd(hideCelebration)

/** Tells two people over any screen that they like each other. */
export const useMatchCelebration = () => ({
  visible: readonly(visible),
  matchData: shallowReadonly(matchData),
  showCelebration,
  hideCelebration,
})
