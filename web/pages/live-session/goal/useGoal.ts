import { computed, readonly, ref, shallowRef, watch } from 'vue'
import { goalProgress, moveGoal, readGoal, rereadGoal } from '#core/live/goal.ts'
import { useTimer } from '#ui/useTimer.ts'
import type { Room } from '../room/useRoom.ts'
import type { SessionPage } from '../session/useSession.ts'

const SHOWER_MS = 3000
const BANNER_MS = 5000
/** From the first coin's start until the last one has fallen. */
const RAIN_MS = 30 * 60 + 3000

/** A gift that falls over the page. */
export interface Shower {
  /** Counts them: each falls anew. */
  turn: number
  emoji: string
  from: string
  particles: number
}
const particles: Record<string, number> = { diamond: 30, premium: 20 }

/** What everybody in the room gives to together. */
export function useGoal(room: Room, page: SessionPage['page']) {
  const goal = shallowRef(readGoal(room.session))
  /** When the room last told of it. */
  let toldAt = 0
  watch(
    () => page.session,
    session => {
      if (session && page.askedAt > toldAt) goal.value = rereadGoal(goal.value, session)
    },
  )

  const shower = shallowRef<Shower | null>(null)
  const endShower = useTimer(() => {
    shower.value = null
  }, SHOWER_MS)
  /** Counts the goals that were achieved here. */
  const achieved = ref(0)
  const banner = ref('')
  const endBanner = useTimer(() => {
    banner.value = ''
  }, BANNER_MS)
  const isRaining = ref(false)
  const endRain = useTimer(() => {
    isRaining.value = false
  }, RAIN_MS)

  room.on('live:goal_set', told => {
    toldAt = performance.now()
    goal.value = readGoal(told)
  })
  room.on('live:goal_progress', told => {
    toldAt = performance.now()
    goal.value = moveGoal(goal.value, told)
    shower.value = {
      turn: (shower.value?.turn ?? 0) + 1,
      emoji: told.item_emoji || '🎁',
      from: told.gifter_nickname || 'Someone',
      particles: particles[told.animation_type ?? ''] ?? 12,
    }
    endShower.start()
  })
  room.on('live:goal_achieved', ({ goal_title }) => {
    achieved.value++
    banner.value = `🏆 Goal Achieved${goal_title ? `: ${goal_title}` : '!'}`
    isRaining.value = true
    endBanner.start()
    endRain.start()
  })

  return {
    goal,
    progress: computed(() => goalProgress(goal.value)),
    shower: readonly(shower),
    achieved: readonly(achieved),
    banner: readonly(banner),
    isRaining: readonly(isRaining),
  }
}
export type Goal = ReturnType<typeof useGoal>
