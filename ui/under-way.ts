import { shallowReactive } from 'vue'

/**
 * What is being done right now, by whom or what it is done to: cancelling one date holds up no other one, and shows on no
 * other one's button.
 */
export function underWay<Target>() {
  const targets = shallowReactive(new Set<Target>())
  return {
    has: (target: Target | undefined) => target !== undefined && targets.has(target),
    /** Does it, unless the same is on its way already: then there is nothing to wait for. */
    async run<T>(target: Target, work: () => Promise<T>): Promise<T | undefined> {
      if (targets.has(target)) return
      targets.add(target)
      try {
        return await work()
      } finally {
        targets.delete(target)
      }
    },
  }
}
