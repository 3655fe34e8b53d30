import type { GiftCatalogItem } from '#core/records/gifts.ts'
import type { useApi } from '../session/useApi.ts'

/** What can be given. Empty when it can't be read. */
export async function readCatalog(api: ReturnType<typeof useApi>): Promise<GiftCatalogItem[]> {
  type Reply = GiftCatalogItem[] | { items?: GiftCatalogItem[] } | null
  const reply = await api.get<Reply>('/api/gifts/catalog').catch(() => null)
  return (Array.isArray(reply) ? reply : reply?.items) ?? []
}
