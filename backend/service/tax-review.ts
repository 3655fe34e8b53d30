/*
 * Shows administrators the tax information that people have submitted, lets them verify it and
 * exports a year as CSV. The list and the export draw on the same selection, ordered by time of
 * submission. Verifying changes the stored profile, notes it in the audit and answers with the
 * same view that the list uses.
 */
import type { AdminTaxProfile } from '#core/records/tax.ts'
import { refuse } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { audit } from './audit.ts'
import { acceptW9, allTaxProfiles, type TaxProfile, taxProfileOf, yearOf } from './tax.ts'

// The tax information of everybody, as administrators work through it.

type Told = TaxProfile & Required<Pick<TaxProfile, 'told'>>

/** Who has told it, the newest first. A past year has only those who earned something in it. */
const toldIn = (world: World, year: number): [Person, Told][] =>
  [...allTaxProfiles(world)]
    .flatMap(([user_id, profile]): [Person, Told][] => {
      // In the current year, people without earnings are listed too. In a past year, missing or
      // zero earnings leave them out.
      const isOfYear = year === yearOf(world) || !!profile.earnings[year]
      return profile.told && isOfYear ? [[world.find({ user_id })!, profile as Told]] : []
    })
    .sort(([, a], [, b]) => b.told.at - a.told.at)

/**
 * Only the earnings belong to the year asked for; the status is the present one.
 */
const adminView = (year: number, { user_id, profile }: Person, { status, told, earnings }: Told) =>
  ({
    user_id,
    verification_status: status,
    annual_earnings_cents: earnings[year] ?? 0,
    tax_id_type: told.type,
    tax_id_last4: told.last4,
    nickname: profile.nick_name,
    photo_url: profile.primary_photo_url ?? null,
    submitted_date: new Date(told.at).toISOString(),
  }) satisfies AdminTaxProfile

export const taxProfiles = (world: World, year: number, status?: string): AdminTaxProfile[] =>
  toldIn(world, year)
    .filter(([, profile]) => !status || profile.status === status)
    .map(([person, profile]) => adminView(year, person, profile))

export function markVerified(world: World, by: Person, person: Person | undefined): AdminTaxProfile {
  if (!person || !taxProfileOf(world, person).told) throw refuse(404, 'They have told no tax information.')
  // Stores a new object in place of the old one, so the profile is fetched again below. One
  // fetched earlier would still show the old status.
  acceptW9(world, person)
  audit(world, by, 'verified_tax_profile_of', person)
  return adminView(yearOf(world), person, taxProfileOf(world, person) as Told)
}

/** People write their names themselves, and a spreadsheet takes a cell that begins like this for a formula. */
const cell = (value: string | number) =>
  typeof value === 'number' ? value : `"${value.replace(/^[=+\-@\t\r]/, "'$&").replaceAll('"', '""')}"`

/**
 * Stricter than the list: even in the current year, only people with earnings get a row. Cents
 * become dollars, so 123456 is written as 1234.56.
 */
export function export1099(world: World, year: number): string {
  const rows = toldIn(world, year).flatMap(([{ user_id }, { status, told, earnings }]) =>
    earnings[year] ? [[user_id, told.name, told.type, told.last4, earnings[year] / 100, status]] : [],
  )
  const head = ['user_id', 'legal_name', 'tax_id_type', 'tax_id_last4', 'earnings_usd', 'verification_status']
  // Every row ends with a line break, the last one too, and a year without rows still gives the
  // header. Texts are quoted and numbers aren't; a name such as =A1 is written as "'=A1".
  return [head, ...rows].map(row => `${row.map(cell).join(',')}\r\n`).join('')
}
