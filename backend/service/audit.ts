import { slot } from '../kit.ts'
import type { Person, World } from '../world.ts'

/** Something that an administrator did, or the service by itself. */
export interface Audited {
  id: number
  at: number
  action: string
  by: Person | null
  about: Person | null
  details: Record<string, unknown>
}

/** The newest first. */
export const auditOf = slot((): Audited[] => [])

export const audit = (
  world: World,
  by: Person | null,
  action: string,
  about: Person | null = null,
  details: Record<string, unknown> = {},
) => void auditOf(world).unshift({ id: world.newId(), at: world.now(), action, by, about, details })
