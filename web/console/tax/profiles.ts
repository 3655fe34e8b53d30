/*
 * Holds the tax profiles of one year and the figures computed from them. `loadProfiles` fills the
 * list by the filters, and the figures follow since they read the same reactive `state`.
 * `markVerified` asks for confirmation, has the backend accept the profile and then changes the
 * listed row in place, which updates the figures without another load.
 */
import { computed, reactive } from 'vue'
import type { AdminTaxProfile } from '#core/records/tax.ts'
import { useToast } from '#ui/useToast.ts'
import { newest } from '../frame/newest.ts'
import { sayNotLoaded } from '../frame/say.ts'
import { acceptProfile, fetchProfiles } from './api.ts'

const thisYear = new Date().getFullYear()
/** Newest first. */
export const yearOptions = [0, 1, 2, 3].map(ago => thisYear - ago)

export const state = reactive({
  loading: false,
  /** The list could not be read: that it is empty says nothing. */
  failed: false,
  activeTab: 'profiles' as 'profiles' | 'export',
  profiles: [] as AdminTaxProfile[],
  filterYear: thisYear,
  /** Empty: every one. */
  filterStatus: '',
  /** People whose information is being accepted. */
  accepting: new Set<number>(),
})

const count = (...statuses: string[]) =>
  state.profiles.filter(({ verification_status }) => statuses.includes(verification_status)).length
export const kpiVerified = computed(() => count('verified'))
export const kpiPending = computed(() => count('pending'))
/**
 * Pending profiles count here as well as in `kpiPending`, so the figures overlap and must not be
 * added up.
 */
export const kpiActionNeeded = computed(() => count('failed', 'pending'))
export const kpiTotalEarnings = computed(() =>
  state.profiles.reduce((sum, { annual_earnings_cents }) => sum + (annual_earnings_cents || 0), 0),
)

export const formatCents = (cents: number | null | undefined) =>
  `$${((cents || 0) / 100).toLocaleString('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 })}`
/** "SSN ••••1234". */
export const taxIdLabel = ({ tax_id_type, tax_id_last4 }: AdminTaxProfile) =>
  `${(tax_id_type ?? '').toUpperCase()} ••••${tax_id_last4 || '????'}`

const badges = { verified: 'good', pending: 'warn', failed: 'bad' } as const
/**
 * The own-property check keeps a status such as `constructor` from finding something inherited; it
 * gets `faint` like other unknown ones.
 */
export const statusBadgeClass = (status: string) =>
  Object.hasOwn(badges, status) ? badges[status as keyof typeof badges] : 'faint'

const begin = newest()

export async function loadProfiles() {
  const isNewest = begin()
  state.loading = true
  const query = new URLSearchParams({ year: String(state.filterYear) })
  if (state.filterStatus) query.set('verification_status', state.filterStatus)
  try {
    const profiles = await fetchProfiles(query)
    // An overtaken call leaves everything alone, `loading` included, because the newer call is
    // still under way and will clear it.
    if (!isNewest()) return
    Object.assign(state, { profiles, failed: false })
  } catch (error) {
    if (!isNewest()) return
    // The old rows go too, since they may belong to other filters than those now chosen.
    Object.assign(state, { profiles: [], failed: true })
    sayNotLoaded(error, 'Failed to load tax profiles', 'message')
  }
  state.loading = false
}

export async function markVerified(profile: AdminTaxProfile) {
  const name = profile.nickname || `No. ${profile.user_id}`
  if (confirm(`Mark the tax information of ${name} as verified? This can't be taken back here.`))
    await accept(profile)
}
async function accept(profile: AdminTaxProfile) {
  const { user_id } = profile
  if (state.accepting.has(user_id)) return
  state.accepting.add(user_id)
  try {
    const how = {
      failed: 'Operation failed',
      // Repeats `accept`, not `markVerified`, so the question isn't asked twice.
      again: () => accept(profile),
      async isDone() {
        // Asks without the status filter: a list of pending profiles would leave out the very
        // person who was just accepted.
        const all = await fetchProfiles(new URLSearchParams({ year: String(thisYear) }))
        return all.find(each => each.user_id === user_id)?.verification_status === 'verified'
      },
    }
    if (!(await acceptProfile(user_id, how))) return
    // The list may be another one by now.
    const listed = state.profiles.find(each => each.user_id === user_id)
    if (listed) listed.verification_status = 'verified'
    // The load under way may have been answered before the acceptance. A new one overtakes it, so
    // its old status can't come back.
    if (state.loading) void loadProfiles()
    useToast().show('Profile marked as verified', 'success')
  } finally {
    state.accepting.delete(user_id)
  }
}
