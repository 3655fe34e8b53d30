import { failureText } from '#core/errors/unclear.ts'
import { reading } from '#core/page/reading.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { fetchBlocked, removeBlock } from './api.ts'

/** Whom the person has blocked. Blocking itself happens where people meet. */
export const blockedPeople = reading(fetchBlocked)

/** By their secure ids. */
export const unblocking = underWay<string>()
export const unblock = (id: string) =>
  unblocking.run(id, async () => {
    const { show } = useToast()
    try {
      await blockedPeople.attempt(
        () => removeBlock(id),
        now => !now.some(({ profile_secure_id }) => profile_secure_id === id),
      )
      blockedPeople.change(now => now.filter(({ profile_secure_id }) => profile_secure_id !== id))
      show('User unblocked', 'success')
    } catch (error) {
      show(failureText(error, 'Failed to unblock user'), 'error')
    }
  })
