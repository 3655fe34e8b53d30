import type { ApiErrorShape } from '#core/globals/session.ts'
import type { GiftWallet } from '#core/records/gifts.ts'
import type { useApi } from '../session/useApi.ts'

type Api = Pick<ReturnType<typeof useApi>, 'get'>

/** In cents; nothing when it can't be read. */
export const readBalance = async (api: Api): Promise<number | undefined> =>
  (await api.get<GiftWallet>('/api/gifts/wallet').catch(() => undefined))?.balance_cents

/**
 * Whether something was paid though the request failed: its answer alone may have got lost, and a second tap would
 * pay once more. `before` is the balance until then. Undefined when nobody can tell.
 */
export async function wasPaid(api: Api, error: unknown, before?: number): Promise<boolean | undefined> {
  const { status, isOffline } = Object(error) as Partial<ApiErrorShape> & { isOffline?: boolean }
  if (isOffline || (status && status < 500)) return false
  const after = await readBalance(api)
  return before === undefined || after === undefined ? undefined : after < before
}
