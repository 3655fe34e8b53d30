import type { ObjectDirective } from 'vue'
import { deafAtFirst } from '#core/page/deaf-at-first.ts'

/** `v-deaf-at-first`: what has just appeared takes no tap yet. */
export const vDeafAtFirst: ObjectDirective<HTMLElement> = { mounted: deafAtFirst }
