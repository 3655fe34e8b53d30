/*
 * Sums up a message's gifts in one line, tells whether all are opened, and opens the closed ones
 * with one request. The times in the reply are matched to the gifts by transaction id; a failed
 * request changes no gift and shows a toast.
 */
import { giftsLine } from '#core/chat/preview.ts'
import { shortText } from '#core/errors/short-text.ts'
import { openGifts } from '#core/gifts/api.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { ChatGiftEntry, ChatMessage } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { changeMessage, findMessage } from '../timeline/messages.ts'

/** "🎁 Gift · Enjoy", "🎁 3 gifts"; nothing for a message without gifts. */
export function formatGiftPreview({
  gifts,
  gift_data,
  content = '',
}: Partial<Readonly<ChatMessage>>): string | undefined {
  // An empty list gives 0 and so falls through to the single gift_data.
  const count = gifts?.length || (gift_data ? 1 : 0)
  if (count > 1) return giftsLine(count, content)
  if (count) return ['🎁 Gift', content.trim()].filter(Boolean).join(' · ')
}

/**
 * An empty list isn't opened, though every alone would say true for it.
 */
export const allOpened = (gifts: readonly ChatGiftEntry[] | null | undefined): boolean =>
  !!gifts?.length && gifts.every(({ opened }) => opened)

/** Opens all gifts of a message that are still closed. */
export async function handleOpenBulk({ id, gifts }: Pick<ChatMessage, 'id' | 'gifts'>) {
  const closed = gifts?.filter(({ opened }) => !opened) ?? []
  if (!closed.length) return
  try {
    // A gift without a transaction id adds nothing to the list, as flatMap drops the empty array.
    const ids = closed.flatMap(({ gift_transaction_id }) => gift_transaction_id ?? [])
    const opened = (await openGifts(ids, { now: true })) ?? []
    // Keyed by strings, as an id may be a number or a string and 2 has to match '2'.
    const times = new Map(
      opened.map(({ gift_transaction_id, opened_at }) => [String(gift_transaction_id), opened_at]),
    )
    // Looks the message up again after the wait, so what changed in it meanwhile is kept.
    changeMessage(id, {
      gifts: findMessage(id)?.gifts?.map(gift => {
        const opened_at = times.get(String(gift.gift_transaction_id))
        return opened_at ? { ...gift, opened: true, opened_at } : gift
      }),
    })
  } catch (error) {
    useToast().showOnce(shortText((error as ApiErrorShape).detail, 'Could not open gifts'), 'error')
  }
}
