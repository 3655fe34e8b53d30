/*
 * Requests for the gift catalogue, for the wallet and for sending a gift, made through the
 * `direct` helpers.
 */
import type { GiftSendRequest } from '#core/records/gifts.ts'
import { directPost, directRequest } from '#web/http/direct.ts'

export const fetchCatalog = () => directRequest('/api/gifts/catalog')
export const fetchWallet = () => directRequest('/api/gifts/wallet')
export const sendGift = (gift: GiftSendRequest) => directPost('/api/gifts/send', gift)
