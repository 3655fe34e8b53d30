/*
 * Turns typed points into a cash-out and tells the person how it went. `requestCashout` checks the
 * entry against the wallet, pays, and then either clears the sheet or keeps the entry beside an
 * error toast. It resolves to true only when the payment went through. The history comes from the
 * reading that all screens share.
 */
import { onScopeDispose, ref } from 'vue'
import { friendlyError } from '#core/errors/friendly-error.ts'
import { cashoutRefusal, typedPoints } from '#core/gifts/money.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { taxGateOf, useTaxCompliance } from '../../tax/useTaxCompliance.ts'
import { cashouts } from '../own-gifts.ts'
import { cashOut } from '../pay.ts'
import { useWallet } from '../wallet.ts'
import { asList } from './as-list.ts'

/** Points turned into money. */
export function useCashout() {
  const toast = useToast()
  const { wallet } = useWallet()
  const { handleCashoutGateError } = useTaxCompliance()
  const showCashoutSheet = ref(false)
  const cashoutPoints = ref('')
  const cashoutLoading = ref(false)
  const history = asList(cashouts)
  // Once the scope has ended, a late refusal still shows its toast but no longer starts the tax
  // handling.
  let isLeft = false
  onScopeDispose(() => {
    isLeft = true
  }, true)

  async function requestCashout(entry: string | number): Promise<boolean> {
    const points = typedPoints(entry)
    // Taken before the wait, to tell afterwards whether the field has changed.
    const typed = cashoutPoints.value
    // With a balance of 3000, an entry of 3001 ends here and sends nothing.
    const refusal = cashoutRefusal(points, wallet.value?.points_balance)
    if (refusal) {
      toast.show(refusal, 'error')
      return false
    }
    cashoutLoading.value = true
    const payment = await cashOut(points)
    cashoutLoading.value = false
    if (payment.outcome === 'paid') {
      // The reply can be missing although the payment went through. Then the toast says requested,
      // not approved.
      const { status, payout_formatted } = payment.reply ?? {}
      toast.show(
        status === 'paid'
          ? `Cash-out approved! ${payout_formatted} will be processed.`
          : 'Cash-out requested. You will be notified when processed.',
        'success',
      )
      void useHaptics().impact('medium')
      // Somebody may be typing the next one by now.
      if (cashoutPoints.value === typed) {
        cashoutPoints.value = ''
        showCashoutSheet.value = false
      }
      return true
    }
    // Some outcomes carry no error, such as 'left' after a sign-out. They end without a toast.
    if (!('error' in payment)) return false
    const taxGate = taxGateOf(payment.error)
    toast.show(
      taxGate
        ? taxGate.description || 'Complete your W-9 to continue cashing out.'
        : friendlyError(payment.error, 'Cash-out failed'),
      'error',
    )
    if (!isLeft) handleCashoutGateError(payment.error)
    return false
  }

  return {
    showCashoutSheet,
    cashoutPoints,
    cashoutLoading,
    cashoutHistory: history.list,
    cashoutHistoryLoading: history.loading,
    cashoutHistoryFailed: history.failed,
    loadCashoutHistory: history.load,
    requestCashout,
  }
}
