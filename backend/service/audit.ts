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

const auditOf = slot((): Audited[] => [])

export const audit = (
  world: World,
  by: Person | null,
  action: string,
  about: Person | null = null,
  details: Record<string, unknown> = {},
  at = world.now(),
) => void auditOf(world).push({ id: world.newId(), at, action, by, about, details })

/** The newest first. What samples tell of the past was written down later than it was done. */
export const auditLog = (world: World): Audited[] =>
  auditOf(world)
    .toReversed()
    .sort((a, b) => b.at - a.at)
