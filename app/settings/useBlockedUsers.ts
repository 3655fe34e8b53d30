import { failureText } from '#core/errors/unclear.ts'
import type { BlockedUser } from '#core/records/blocks.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { blockedPeople, unblock as takeBack } from '../person/blocks.ts'
import { sameSession } from '../session/same-session.ts'

/** Whom the signed-in person has blocked, read anew each time that somebody looks. */
export function useBlockedUsers() {
  /** Secure ids of those whose block is being taken back. */
  const leaving = underWay<string>()
  const { show } = useToast()
  // Whoever is led to the sign-in hears the reason there.
  const isSame = sameSession()

  async function load() {
    if (!(await blockedPeople.read()) && isSame()) show('Failed to load blocked users', 'error')
  }

  const unblock = ({ profile_secure_id: id, nickname }: BlockedUser) =>
    leaving.run(id, async () => {
      try {
        await takeBack(id)
        if (!isSame()) return
        show(`${nickname || 'User'} unblocked`, 'success')
      } catch (error) {
        if (isSame()) show(failureText(error, 'Failed to unblock user'), 'error')
      }
    })

  return { people: blockedPeople.value, isLoading: blockedPeople.isLoading, leaving, load, unblock }
}
