/*
 * Holds the state of the gift history page and the actions that change it. `start` checks who is
 * here, loads the gifts and, if the address asks for it, the wallet's transactions. Both loaders
 * work alike: they raise a loading flag, keep the old data when a request fails, and report the
 * outcome through `tell`.
 */
import { shallowReactive } from 'vue'
import type { GiftHistory, GiftHistoryEntry, WalletTransaction } from '#core/records/gifts.ts'
import { useToast } from '#ui/useToast.ts'
import { fetchHistory, fetchTransactions } from './api.ts'

export type Tab = 'received' | 'sent' | 'wallet'

const initial = () => ({
  /** The gifts are being asked for. */
  loading: true,
  history: { received: [], sent: [] } as GiftHistory,
  activeTab: 'received' as Tab,
  walletTransactions: [] as WalletTransaction[],
  walletTxLoading: false,
  /** Shown in full. */
  selectedTxDetail: null as WalletTransaction | null,
  /** What couldn't be read, and isn't just empty. */
  failed: { history: false, wallet: false },
})
/**
 * Only the top level is reactive: replace nested objects and lists instead of changing them in
 * place, or the page won't notice.
 */
export const state = shallowReactive(initial())

/** For tests. */
export const resetState = () => Object.assign(state, initial())

const asList = <T>(found: T[] | null | undefined): T[] => (Array.isArray(found) ? found : [])

/**
 * Called without an error, it clears the mark of an earlier failure and says nothing.
 */
function tell(what: keyof typeof state.failed, error?: unknown) {
  state.failed = { ...state.failed, [what]: !!error }
  if (!error) return
  console.warn(`[gift-history] ${what}:`, error)
  useToast().show(`Failed to load ${what === 'wallet' ? 'wallet activity' : 'gift history'}`, 'error')
}

export async function loadHistory() {
  state.loading = true
  try {
    const found = await fetchHistory()
    // A reply of null or a bare list leaves the earlier history alone, while a missing half
    // becomes an empty list.
    if (found && typeof found === 'object' && !Array.isArray(found))
      state.history = { received: asList(found.received), sent: asList(found.sent) }
    tell('history')
  } catch (error) {
    tell('history', error)
  }
  state.loading = false
}

export async function loadWalletTransactions() {
  state.walletTxLoading = true
  try {
    state.walletTransactions = asList(await fetchTransactions())
    tell('wallet')
  } catch (error) {
    tell('wallet', error)
  }
  state.walletTxLoading = false
}

export async function switchToWallet() {
  state.activeTab = 'wallet'
  // Transactions that are already here are not asked for again; an empty list is, whether it
  // failed or was truly empty.
  if (!state.walletTransactions.length) await loadWalletTransactions()
}

export function viewProfile(entry: GiftHistoryEntry) {
  if (entry.counterparty_profile_secure_id)
    window.ProfileModal?.open({
      profileSecureId: entry.counterparty_profile_secure_id,
      nickname: entry.counterparty_name,
      profileImage: entry.counterparty_avatar,
    })
}

export async function start() {
  const profile = await window.ProfileCache?.ensureAuthenticated()
  // The way to the sign-in has begun.
  if (!profile && window.ProfileCache?._redirecting) return
  await loadHistory()
  // Any other `tab` value leaves the page on the received gifts.
  if (new URLSearchParams(location.search).get('tab') !== 'wallet') return
  state.activeTab = 'wallet'
  await loadWalletTransactions()
}
