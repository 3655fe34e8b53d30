import { deliver } from '../composer/deliver.ts'
import { state } from '../state.ts'

/** Sends what was picked: the address of a GIF, or a sticker's emoji. */
async function sendPicked(message_type: 'gif' | 'sticker', content: string) {
  const to = state.selectedConversation
  if (to && content) await deliver(to, { content, message_type })
}
export const sendGifMessage = (address: string) => sendPicked('gif', address)
export const sendStickerMessage = (sticker: string) => sendPicked('sticker', sticker)
