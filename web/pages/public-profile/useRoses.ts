/*
 * Holds the state of a panel for sending roses with an optional coin tip to one recipient. The
 * typed quantity feeds a computed count, and both the displayed price and the payment read that
 * count. Opening the panel starts a purse read ahead of the payment; a paid outcome closes the
 * panel and starts a timed petal burst.
 */
import { computed, ref } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import { freeRoses as freeOf, rosePrice } from '#core/gifts/rose-price.ts'
import { useLater } from '#ui/useLater.ts'
import { useToast } from '#ui/useToast.ts'
import { payRoses } from '#web/gifts/pay.ts'
import { purse } from '#web/gifts/purse.ts'

/** Milliseconds. */
const BURST = 2200

export function useRoses(recipient: string | undefined) {
  const { show } = useToast()
  const later = useLater()

  const roseOpen = ref(false)
  /** On top of the roses. */
  const tipCoins = ref(0)
  /** As typed: an emptied field counts as one rose. */
  const quantity = ref<number | ''>(1)
  const sendingRose = ref(false)
  const petalBurst = ref(false)

  // Number('') is 0 and falls through to 1, as does NaN, while 3 stays 3.
  const count = computed(() => Number(quantity.value) || 1)
  const freeRoses = computed(() => freeOf(count.value))
  const roseCost = computed(() => rosePrice(count.value, tipCoins.value))

  function toggleRosePanel() {
    roseOpen.value = !roseOpen.value
    if (!roseOpen.value) return
    // A tip never carries over to the next opening; the quantity does, until a payment succeeds.
    tipCoins.value = 0
    // While they choose: paying waits for it otherwise.
    void purse.read()
  }

  async function sendRose() {
    // A second press during a payment ends here, so it does not pay twice.
    if (sendingRose.value || !recipient) return
    sendingRose.value = true
    const payment = await payRoses({
      recipient_profile_secure_id: recipient,
      tip_coins: tipCoins.value,
      quantity: count.value,
    })
    sendingRose.value = false
    // The panel stays open with its quantity and tip, so that the person can try again.
    if (payment.outcome !== 'paid')
      return show(failureText(payment.error, 'Could not send rose. Try again.'), 'error')
    roseOpen.value = false
    quantity.value = 1
    petalBurst.value = true
    show('Rose sent!', 'success')
    later(() => {
      petalBurst.value = false
    }, BURST)
  }

  return {
    roseOpen,
    tipCoins,
    quantity,
    sendingRose,
    petalBurst,
    freeRoses,
    roseCost,
    toggleRosePanel,
    sendRose,
  }
}
export type Roses = ReturnType<typeof useRoses>
