import { unsentMessages } from '#core/page/unsent-messages.ts'
import { whoIsHere } from '../../session/who-is-here.ts'

/** For the question before signing out, which takes along what was written. Empty when everything has gone out. */
export async function unsentWarning(): Promise<string> {
  const isAny = await unsentMessages(Number(whoIsHere())).hasAny()
  return isAny ? 'Messages that haven’t been sent yet will be lost.' : ''
}
