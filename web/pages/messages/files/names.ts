import { chatTabKeys } from '#core/storage/chat.ts'
import { newClientId } from '#core/text/client-id.ts'
import { hasCome } from '../timeline/messages.ts'

/** Milliseconds. Whoever chooses the same file later means to send it once more. */
const REMEMBERED = 3_600_000

/** Names that are in use on this page now. */
const underWay = new Set<string>()

/**
 * Names the message of a file that goes out. Whoever chooses a file again whose answer got lost sends the same message,
 * also after a reload. `which`: all that tells one file from another.
 */
export function nameFile(which: string) {
  const key = chatTabKeys.unansweredFile + which
  const [known = '', at] = (sessionStorage.getItem(key) ?? '').split(' ')
  const isAgain = !!known && Date.now() - Number(at) < REMEMBERED && !underWay.has(known) && !hasCome(known)
  const name = isAgain ? known : newClientId()
  const isMine = () => sessionStorage.getItem(key)?.startsWith(`${name} `)
  underWay.add(name)
  try {
    sessionStorage.setItem(key, `${name} ${Date.now()}`)
  } catch {
    // Without storage, a file that is chosen again is another message.
  }
  return {
    name,
    isAgain,
    /** `isClear`: it has arrived, or was refused. */
    end(isClear: boolean) {
      underWay.delete(name)
      if (isClear && isMine()) sessionStorage.removeItem(key)
    },
  }
}
