import { failureText } from '#core/errors/unclear.ts'
import { unblock as takeBack } from '#core/person/own-blocks.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'

export { block, blockedPeople } from '#core/person/own-blocks.ts'

/** By their secure ids. */
export const unblocking = underWay<string>()
/** Tells whether they are free again, and the person here why not. */
export const lift = (id: string) =>
  unblocking.run(id, async () => {
    try {
      await takeBack(id)
      return true
    } catch (error) {
      useToast().show(failureText(error, 'Failed to unblock user'), 'error')
      return false
    }
  })
export async function unblock(id: string) {
  if (await lift(id)) useToast().show('User unblocked', 'success')
}
