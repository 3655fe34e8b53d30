/*
 * Throws a 403 refusal unless the profile has is_admin set.
 */
import { refuse } from '../kit.ts'
import type { Person } from '../world.ts'

export function needAdmin({ profile }: Person) {
  if (!profile.is_admin) throw refuse(403, 'Administrator access is needed.')
}
