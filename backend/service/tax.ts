import { payout } from '#core/gifts/money.ts'
import type { TaxStatus, W9Submission } from '#core/records/tax.ts'
import { slot } from '../kit.ts'
import { cashedOut } from '../people/gifts.ts'
import { taxpayers } from '../people/tax.ts'
import type { Person, World } from '../world.ts'
import { dollars } from './money.ts'

/** How long the tax office's check takes. */
const CHECK_MS = 30_000
/** Cents a year from which a cash-out needs verified tax information. */
const LIMIT = 40_000

export interface TaxProfile {
  status: NonNullable<TaxStatus['tax_profile_status']>
  /** Approved cash-outs in cents, by year. */
  earnings: Record<number, number>
  /** What was told. Of the taxpayer number, only the end is kept. */
  told?: { name: string; type: W9Submission['tax_id_type']; last4: string; at: number }
}
const profilesOf = slot(world => {
  const earnings: TaxProfile['earnings'] = {}
  for (const [points, days] of cashedOut) {
    const year = new Date(world.now() - days * 86_400_000).getUTCFullYear()
    earnings[year] = (earnings[year] ?? 0) + payout(points)
  }
  // From before the wallet's own history begins.
  for (const [ago, cents] of [31_250, 18_400, 9_600].entries()) {
    const year = yearOf(world) - 1 - ago
    earnings[year] = (earnings[year] ?? 0) + cents
  }
  const ana = world.find({ nickname: 'ana' })
  const profiles = new Map<number, TaxProfile>(ana && [[ana.user_id, { status: 'not_started', earnings }]])
  for (const [nickname, status, type, last4, surname, days, ...sums] of taxpayers) {
    const { user_id, profile } = world.find({ nickname })!
    const name = `${profile.nick_name} ${surname}`
    profiles.set(user_id, {
      status,
      earnings: Object.fromEntries(sums.map((sum, ago) => [yearOf(world) - ago, Math.round(sum * 100)])),
      told: { name, type, last4, at: world.now() - days * 86_400_000 },
    })
  }
  return profiles
})
/** Of everybody who has one, by the person's number. */
export const allTaxProfiles = (world: World): ReadonlyMap<number, TaxProfile> => profilesOf(world)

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

/** Takes somebody's W-9 and looks at it for a while. No taxpayer number begins with 000. */
export function checkW9(world: World, person: Person, form: W9Submission, taxId: string) {
  const profiles = profilesOf(world)
  const pending: TaxProfile = {
    ...taxProfileOf(world, person),
    status: 'pending',
    told: {
      name: `${form.legal_first_name} ${form.legal_last_name}`,
      type: form.tax_id_type,
      last4: taxId.slice(-4),
      at: world.now(),
    },
  }
  profiles.set(person.user_id, pending)
  world.after(CHECK_MS, () => {
    // A corrected one may have come since.
    if (profiles.get(person.user_id) === pending)
      pending.status = taxId.startsWith('000') ? 'failed' : 'verified'
  })
}

/** An administrator has looked at it: whatever the tax office's own check says later no longer counts. */
export const acceptW9 = (world: World, person: Person) =>
  void profilesOf(world).set(person.user_id, { ...taxProfileOf(world, person), status: 'verified' })
