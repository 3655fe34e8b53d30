import { deleteMessage, fetchNewest, sendMessage } from '#core/chat/api.ts'
import { notSent } from '#core/chat/not-sent.ts'
import { requestOf, Sending } from '#core/chat/sending.ts'
import { unsentMessages } from '#core/page/unsent-messages.ts'

const nothing = () => {}
let isSending = false

/**
 * Sends the texts that were still on their way when the page of messages was left. There, each one shows how it fares, and
 * goes out by itself.
 */
export async function sendLeftTexts(whoIsHere: () => unknown) {
  const writer = Number(whoIsHere())
  if (!writer || isSending || location.pathname.startsWith('/messages')) return
  const store = unsentMessages(writer)
  const left = store.list()
  if (!left.length) return
  isSending = true
  const sending = new Sending({
    isWriterHere: () => Number(whoIsHere()) === writer,
    isConnected: () => navigator.onLine,
    ask: one => sendMessage(requestOf(one)),
    read: fetchNewest,
    unsend: deleteMessage,
    show: nothing,
    hide: nothing,
    onSent: nothing,
    staysRefused: () => true,
    // Without an answer it goes out again from the next page.
    onFailed: one => one.isUnanswered || window.ToastUtils?.showOnce(notSent(one), 'error'),
    store,
  })
  sending.restore(left)
  sending.resume()
  await Promise.all(left.map(({ to }) => sending.answered(to.userId)))
  isSending = false
}
