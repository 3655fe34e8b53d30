/*
 * Keeps the list of honey-pot accounts, where the newest load wins.
 */
import { reactive } from 'vue'
import type { AdminUser } from '#core/records/admin-users.ts'
import { newest } from '../frame/newest.ts'
import { fetchHoneyPots } from './api.ts'

export const honeyPots = reactive({
  honeyPotAccounts: [] as AdminUser[],
  honeyPotsLoading: false,
  failed: false,
})

const begin = newest()

/**
 * Does not reject when the request fails: callers have to look at `failed`, since the list is
 * empty then as well.
 */
export async function loadHoneyPots() {
  const isNewest = begin()
  honeyPots.honeyPotsLoading = true
  try {
    const reply = await fetchHoneyPots()
    if (!isNewest()) return
    // The reply is either the bare list or an object around it; without `items` it counts as
    // empty.
    const honeyPotAccounts = Array.isArray(reply) ? reply : (reply.items ?? [])
    Object.assign(honeyPots, { honeyPotAccounts, failed: false })
  } catch {
    if (!isNewest()) return
    Object.assign(honeyPots, { honeyPotAccounts: [], failed: true })
  }
  honeyPots.honeyPotsLoading = false
}
