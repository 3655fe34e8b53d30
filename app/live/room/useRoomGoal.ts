import { computed, shallowRef } from 'vue'
import { goalProgress, moveGoal, readGoal, rereadGoal } from '#core/live/goal.ts'
import type { LiveSession } from '#core/records/live.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useLiveSessions } from '../useLiveSessions.ts'
import { useRoomEvent } from './useRoomEvent.ts'

/** What everybody in the room gives to together. */
export function useRoomGoal(session: LiveSession) {
  const id = session.live_session_id
  const goal = shallowRef(readGoal(session))
  const { goalAchieved, onGoalAchieved } = useLiveSessions()
  goalAchieved.value = false

  useRoomEvent(id, 'live:goal_set', told => {
    goal.value = readGoal(told)
  })
  useRoomEvent(id, 'live:goal_progress', told => {
    goal.value = moveGoal(goal.value, told)
  })
  useRoomEvent(id, 'live:goal_achieved', told => {
    void useHaptics().notification('success')
    onGoalAchieved(told)
  })

  return {
    goal,
    progress: computed(() => goalProgress(goal.value)),
    /** After the connection was missing: what was given meanwhile, as the session has it. */
    catchUp(read: LiveSession) {
      goal.value = rereadGoal(goal.value, read)
    },
  }
}
