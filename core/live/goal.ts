import type { LiveGoal } from '../records/live.ts'

type Told = { [Field in keyof LiveGoal]?: LiveGoal[Field] | null }

/** A goal as a room shows it, whatever was left out. A new one isn't reached yet. */
export const readGoal = (told: Told): Required<LiveGoal> => ({
  goal_title: told.goal_title || '',
  goal_coin_target: Number(told.goal_coin_target) || 0,
  current_coin_count: Number(told.current_coin_count) || 0,
  goal_reached: false,
})

/** A goal after somebody gave to it. */
export const moveGoal = (goal: LiveGoal, told: Told): Required<LiveGoal> => ({
  ...readGoal(told),
  goal_title: told.goal_title || goal.goal_title,
  goal_reached: !!told.goal_reached,
})

/** A goal that was read again, for what was given meanwhile: once reached, it stays so. */
export function rereadGoal(goal: LiveGoal, told: Told): Required<LiveGoal> {
  const now = readGoal(told)
  return { ...now, goal_reached: !!goal.goal_reached && now.goal_title === goal.goal_title }
}

/** Percent. */
export const goalProgress = ({ current_coin_count, goal_coin_target }: LiveGoal): number =>
  goal_coin_target ? Math.min(100, Math.round((current_coin_count * 100) / goal_coin_target)) : 0
