/*
 * Posts the opening of gifts, several by their ids in the body or one by its path; the reply for
 * several pairs each time with its gift.
 */
import { service } from '#core/page/service.ts'
import { segment } from '#core/text/segment.ts'

interface OpenedGift {
  gift_transaction_id: number | string
  opened_at: string
}
export const openGifts = (gift_transaction_ids: (number | string)[]) =>
  service.post<OpenedGift[]>('/api/gifts/open-bulk', { gift_transaction_ids })
export const openGift = (id: number | string) =>
  service.post<Pick<OpenedGift, 'opened_at'>>(`/api/gifts/${segment(id)}/open`, undefined, {
    now: true,
  })
