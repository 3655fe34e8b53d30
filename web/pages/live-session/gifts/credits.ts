import { ref } from 'vue'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { readCount } from '#web/live/read-count.ts'

/** 12000 cents are "12,000 credits" here. */
export const credits = (cents: unknown): string => `${readCount(cents).toLocaleString()} credits`

/** What the person has, whichever script of the page has read it; nothing until then. */
export function useBalance() {
  const balance = ref('')
  useWindowEvent('lu:wallet', ({ detail }) => {
    balance.value = credits(detail.balance_cents)
  })
  return balance
}
