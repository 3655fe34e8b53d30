/*
 * Runs the cash-out sheet: it keeps the entry as typed, previews its worth and submits it.
 * `submitCashout` checks the points against the balance before anything is sent, then tells the
 * outcome in a toast. Success marks what a payment changes as out of date; a refusal leaves the
 * sheet and the entry as they are.
 */
import { shallowReactive } from 'vue'
import { cashoutRefusal, dollars, payout, typedPoints } from '#core/gifts/money.ts'
import { useToast } from '#ui/useToast.ts'
import { cashOut } from '#web/gifts/pay.ts'
import { expirePaid } from '../own-gifts.ts'
import { sayRefusedOrTax } from '../refused.ts'
import { pointsBalance } from '../wallet/wallet.ts'

const initial = () => ({
  showCashoutSheet: false,
  /** As typed. */
  cashoutPoints: '',
  cashoutLoading: false,
})
export const cashout = shallowReactive(initial())

/** For tests. */
export const resetCashout = () => Object.assign(cashout, initial())

export function openCashoutSheet() {
  cashout.showCashoutSheet = true
}

/** What the typed points are worth. */
export const cashoutPayoutPreview = (): string => dollars(payout(typedPoints(cashout.cashoutPoints)))

export async function submitCashout() {
  // Nothing is awaited between this check and raising the flag, so a second click can't slip in
  // between.
  if (cashout.cashoutLoading) return
  const toast = useToast()
  // Kept to tell, once the answer is here, whether the entry is still the one that was sent.
  const typed = cashout.cashoutPoints
  const points = typedPoints(typed)
  const refusal = cashoutRefusal(points, pointsBalance.value)
  if (refusal) return toast.show(refusal, 'error')
  cashout.cashoutLoading = true
  const payment = await cashOut(points)
  if (payment.outcome === 'paid') {
    // A payment may come without a reply; it then gets the "requested" text.
    const { status, payout_formatted } = payment.reply ?? {}
    toast.show(
      status === 'paid'
        ? `Cash-out approved! ${payout_formatted} will be processed.`
        : 'Cash-out requested. You will be notified when processed.',
      'success',
    )
    // Somebody may be typing the next one by now.
    if (cashout.cashoutPoints === typed)
      Object.assign(cashout, { cashoutPoints: '', showCashoutSheet: false })
    expirePaid()
  } else sayRefusedOrTax(payment.error, 'Cash-out failed')
  cashout.cashoutLoading = false
}

/** The day of an earlier request. */
export function formatCashoutTime(iso: string | null | undefined): string {
  // A missing time becomes an empty text, which gives an invalid date just as an unreadable one
  // does.
  const date = new Date(iso ?? '')
  if (Number.isNaN(date.getTime())) return ''
  return date.toLocaleDateString([], { month: 'short', day: 'numeric', year: 'numeric' })
}
