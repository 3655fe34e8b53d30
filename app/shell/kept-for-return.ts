import { effectScope } from 'vue'
import { shallowPersonal } from '../session/personal.ts'

interface Kept {
  /** The router's count of history entries, at the screen's own. */
  position?: number
  state: unknown
}
const kept = shallowPersonal(() => new Map<string, Kept>())

/**
 * What a screen holds, still there for whoever comes back to it from a screen that it led to. Another visit begins
 * anew. For a screen's setup; `make` must not tie anything to the screen's life.
 */
export function keptForReturn<State>(name: string, make: () => State): State {
  const { position, forward } = window.history.state ?? {}
  const before = kept.value.get(name)
  if (forward && before?.position === position) return before!.state as State
  const state = effectScope(true).run(make)!
  kept.value.set(name, { position, state })
  return state
}
