import { computed, readonly, ref } from 'vue'
import { fetchBoost } from '#core/discovery/api.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { stopwatch } from '#core/time/stopwatch.ts'
import { personal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'
import { useEducationTips } from '../tips/useEducationTips.ts'
import { boostTime } from './boost-time.ts'
import { useExplorerBanner } from './useExplorerBanner.ts'

const INTRO = 'boost_hints_intro'

const tips = useEducationTips()
const { isQuiet, endBanner } = useExplorerBanner()

/** Seconds that the profile is still shown to more people; 0 without a boost. */
const left = ref(0)
/** The backend has answered, or failed to. */
const isKnown = personal(() => false)
const hintsOpen = personal(() => false)

let ticking: ReturnType<typeof setInterval> | undefined
atSessionEnd(stopBoost)

/** By the clock: a phone that sleeps counts no ticks. */
function startBoost(seconds: number) {
  stopBoost()
  const passed = stopwatch()
  const tick = () => {
    left.value = Math.max(0, Math.ceil(seconds - passed() / 1000)) || 0
    if (!left.value) clearInterval(ticking)
  }
  ticking = setInterval(tick, 1000)
  tick()
}
function stopBoost() {
  clearInterval(ticking)
  left.value = 0
}

async function fetchBoostStatus() {
  const isSame = sameSession()
  const status = await fetchBoost().catch(() => null)
  if (!isSame()) return
  if (status?.is_active === true) startBoost(status.seconds_remaining)
  isKnown.value = true

  // How a boost is earned is told once by itself, when nothing else is being told.
  await tips.init()
  if (!isSame() || left.value || tips.isDismissed(INTRO) || !isQuiet.value) return
  endBanner()
  hintsOpen.value = true
  void tips.dismiss(INTRO)
}

function toggleHints() {
  hintsOpen.value = !hintsOpen.value
  if (!hintsOpen.value) void tips.dismiss(INTRO)
}

/** The time in which more people see the profile, and how it is earned. */
export const useBoost = () => ({
  boostText: computed(() => left.value && boostTime(left.value)),
  isKnown: readonly(isKnown),
  hintsOpen: computed(() => hintsOpen.value && !left.value),
  fetchBoostStatus,
  stopBoost,
  toggleHints,
})
