interface OpenedGift {
  gift_transaction_id: number | string
  opened_at: string
}
export const openGifts = (gift_transaction_ids: (number | string)[]) =>
  window.ApiUtils!.post<OpenedGift[]>('/api/gifts/open-bulk', { gift_transaction_ids }, { now: true })
