import { readonly, ref, shallowReadonly, shallowRef } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'

export interface MatchCelebrationData {
  /** The other person's profile secure id, or the user id where that is missing. */
  theirId: string | number | null
  theirName: string
  theirPhoto?: string | null
  myPhoto?: string | null
  /** The answer to the person's own like, not the news that somebody has liked them back. */
  isOwnLike?: boolean
}

/** How long the closing transition still needs the names and photos. */
const CLOSING_MS = 400

const visible = ref(false)
const matchData = shallowRef<MatchCelebrationData | null>(null)
/** Whoever matched meanwhile: each has their moment. */
const waiting: MatchCelebrationData[] = []
let clearing: ReturnType<typeof setTimeout> | undefined

function showCelebration(match: MatchCelebrationData) {
  // The one that goes still needs its names.
  if (matchData.value) return void waiting.push(match)
  matchData.value = match
  visible.value = true
}

function hideCelebration() {
  visible.value = false
  clearTimeout(clearing)
  clearing = setTimeout(() => {
    matchData.value = null
    const next = waiting.shift()
    if (next) showCelebration(next)
  }, CLOSING_MS)
}
atSessionEnd(() => {
  waiting.length = 0
  hideCelebration()
})

/** Tells two people that they like each other, over whatever screen they have gone on to. */
export const useMatchCelebration = () => ({
  visible: readonly(visible),
  matchData: shallowReadonly(matchData),
  showCelebration,
  hideCelebration,
})
