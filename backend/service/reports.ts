import type { ReportType, UserReport } from '#core/records/reports.ts'
import { refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'

const TYPES: ReportType[] = ['Scam', 'Catfish', 'Harassment', 'FakePhotos', 'NoShow', 'Other']

interface Report extends Pick<UserReport, 'report_type' | 'description' | 'evidence_urls'> {
  report_id: number
  by: Person
  about: Person
  status: 'Pending'
  created_date: string
}
export const reportsOf = slot((): Report[] => [])

export function report(world: World, by: Person, request: UserReport): Report {
  const { reported_user_id, reported_profile_secure_id, ...words } = request
  const about = reported_user_id
    ? world.find({ user_id: reported_user_id })
    : world.find({ profile_secure_id: reported_profile_secure_id })
  if (!TYPES.includes(words.report_type)) throw refuse(422, 'Choose a reason from the list.')
  if (!about) throw refuse(404, 'This person is no longer here.')
  if (about === by) throw refuse(400, 'You cannot report yourself.')
  const created_date = new Date(world.now()).toISOString()
  const kept: Report = { report_id: world.newId(), by, about, status: 'Pending', created_date, ...words }
  reportsOf(world).unshift(kept)
  return kept
}
