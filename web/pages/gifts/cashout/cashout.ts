import { shallowReactive } from 'vue'
import { cashoutRefusal, dollars, payout, typedPoints } from '#core/gifts/money.ts'
import type { CashoutRequest } from '#core/records/gifts.ts'
import { useToast } from '#ui/useToast.ts'
import { fetchCashouts } from '#web/gifts/api.ts'
import { cashOut } from '#web/gifts/pay.ts'
import { purse } from '#web/gifts/purse.ts'
import { loadWalletTransactions } from '../load.ts'
import { sayRefusedOrTax } from '../refused.ts'
import { pointsBalance } from '../wallet/wallet.ts'

const initial = () => ({
  showCashoutSheet: false,
  /** As typed. */
  cashoutPoints: '',
  cashoutLoading: false,
  /** Null: it could not be read. */
  cashoutHistory: [] as CashoutRequest[] | null,
  cashoutHistoryLoading: false,
})
export const cashout = shallowReactive(initial())

/** For tests. */
export const resetCashout = () => Object.assign(cashout, initial())

export async function openCashoutSheet() {
  cashout.showCashoutSheet = true
  await loadCashoutHistory()
}

export async function loadCashoutHistory() {
  cashout.cashoutHistoryLoading = true
  cashout.cashoutHistory = await fetchCashouts().catch(() => null)
  cashout.cashoutHistoryLoading = false
}

/** What the typed points are worth. */
export const cashoutPayoutPreview = (): string => dollars(payout(typedPoints(cashout.cashoutPoints)))

export async function submitCashout() {
  if (cashout.cashoutLoading) return
  const toast = useToast()
  const points = typedPoints(cashout.cashoutPoints)
  const refusal = cashoutRefusal(points, pointsBalance.value)
  if (refusal) return toast.show(refusal, 'error')
  cashout.cashoutLoading = true
  const payment = await cashOut(points)
  if (payment.outcome === 'paid') {
    const { status, payout_formatted } = payment.reply ?? {}
    toast.show(
      status === 'paid'
        ? `Cash-out approved! ${payout_formatted} will be processed.`
        : 'Cash-out requested. You will be notified when processed.',
      'success',
    )
    Object.assign(cashout, { cashoutPoints: '', showCashoutSheet: false })
    await Promise.all([purse.last, loadWalletTransactions()])
    window.ProfileCache?.clearCache()
  } else sayRefusedOrTax(payment.error, 'Cash-out failed')
  cashout.cashoutLoading = false
}

/** The day of an earlier request. */
export function formatCashoutTime(iso: string | null | undefined): string {
  const date = new Date(iso ?? '')
  if (Number.isNaN(date.getTime())) return ''
  return date.toLocaleDateString([], { month: 'short', day: 'numeric', year: 'numeric' })
}
