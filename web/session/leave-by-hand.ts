import { unsentWarning } from '#core/page/unsent.ts'
import { askFirst } from '../modal/ask-first.ts'
import { signOut } from './sign-out.ts'

/** For the buttons that sign out: whoever would lose something by it is asked first. */
export async function leaveByHand() {
  const loss = await unsentWarning()
  if (!loss || (await askFirst(loss, 'Log Out?', { confirmText: 'Log Out' }))) signOut()
}
