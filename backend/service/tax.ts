import type { TaxStatus } from '#core/records/tax.ts'
import { slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { dollars } from './money.ts'

/** Cents a year from which a cash-out needs verified tax information. */
const LIMIT = 40_000

interface TaxProfile {
  status: NonNullable<TaxStatus['tax_profile_status']>
  /** Approved cash-outs in cents, by year. */
  earnings: Record<number, number>
  /** Of the taxpayer number, only the end is kept. */
  last4?: string
}
const profilesOf = slot(() => new Map<number, TaxProfile>())

export function taxProfileOf(world: World, { user_id }: Person): TaxProfile {
  const kept = profilesOf(world).get(user_id) ?? { status: 'not_started', earnings: {} }
  profilesOf(world).set(user_id, kept)
  return kept
}

export const yearOf = (world: World) => new Date(world.now()).getUTCFullYear()

export function taxStatus(world: World, person: Person): TaxStatus {
  const { status, earnings } = taxProfileOf(world, person)
  const cents = earnings[yearOf(world)] ?? 0
  return {
    tax_profile_status: status,
    annual_earnings_cents: cents,
    annual_earnings_formatted: dollars(cents),
    warning_threshold_cents: LIMIT * 0.75,
    progress_pct: Math.min(100, Math.round((cents * 100) / LIMIT)),
    is_blocked: cents >= LIMIT && status !== 'verified',
  }
}
