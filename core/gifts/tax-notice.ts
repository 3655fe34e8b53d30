import type { TaxStatus } from '../records/tax.ts'

/** Cents of a year's cash-outs from which people are warned, unless the backend names others. */
const WARN_FROM = 30_000

interface TaxNotice {
  state: 'blocked' | 'warning' | 'progress'
  title: string
  text: string
}

/** What somebody's cash-outs of this year mean for their taxes. */
export function taxNotice(status: TaxStatus): TaxNotice {
  if (status.is_blocked)
    return {
      state: 'blocked',
      title: 'Tax verification required',
      text: "You've earned $400+ this year. Complete your W-9 to continue payouts.",
    }
  if (status.annual_earnings_cents >= (status.warning_threshold_cents ?? WARN_FROM))
    return {
      state: 'warning',
      title: 'Tax verification coming up',
      text: 'Verify your tax info before you hit $400 to avoid payout delays.',
    }
  return {
    state: 'progress',
    title: 'Cash-out tax progress',
    text: `${status.annual_earnings_formatted} in approved cashouts this year.`,
  }
}
