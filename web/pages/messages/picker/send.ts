import { isUnclear } from '#core/errors/unclear.ts'
import { useToast } from '#ui/useToast.ts'
import { postMessage } from '../composer/api.ts'
import {
  beginSending,
  dropSending,
  endSending,
  failureLine,
  findSending,
  keepFailed,
  markSending,
} from '../composer/outgoing.ts'
import { state } from '../state.ts'

const kinds = {
  gif: { preview: '🎬 GIF', refused: 'Failed to send GIF' },
  sticker: { preview: '🏷️ Sticker', refused: 'Failed to send sticker' },
}

/**
 * Sends what was picked: the address of a GIF, or a sticker's emoji. One that fails is picked again; one that may have
 * arrived stays to be sent once more as the same message.
 */
async function sendPicked(message_type: keyof typeof kinds, content: string) {
  const to = state.selectedConversation
  if (!to || !content) return
  const { preview, refused } = kinds[message_type]
  const message = beginSending(to, { content, message_type })
  const { client_id, recipient_id } = message
  async function send() {
    markSending(message)
    try {
      const reply = await postMessage({ recipient_id, content, message_type, client_id })
      endSending(to!, message, reply, preview)
    } catch (error) {
      if (!findSending(message)) return
      if (isUnclear(error)) keepFailed(message, send)
      else dropSending(message)
      useToast().show(failureLine(error, refused), 'error')
    }
  }
  await send()
}
export const sendGifMessage = (address: string) => sendPicked('gif', address)
export const sendStickerMessage = (sticker: string) => sendPicked('sticker', sticker)
