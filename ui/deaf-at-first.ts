import type { ObjectDirective } from 'vue'
import { deafAtFirst } from '#core/page/deaf-at-first.ts'

/**
 * `v-deaf-at-first`: what has just appeared takes no tap yet. Nor does it, with a value, when that has changed: its place in
 * a list, say, or what it is about to do.
 */
export const vDeafAtFirst: ObjectDirective<HTMLElement, unknown> = {
  mounted: deafAtFirst,
  updated(element, { value, oldValue }) {
    if (value !== oldValue) deafAtFirst(element)
  },
}
