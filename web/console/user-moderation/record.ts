/*
 * Looks up one person by secure id and holds their history and reports in `record`, from which the
 * honey-pot and unsuspend actions take whom they change. Lookups and report loads are counted
 * separately, so late replies about an earlier person are dropped. Both actions fix their person
 * before waiting, because another may be shown by the time the answer comes.
 */
import { reactive } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import { unlessDone } from '#core/errors/unless-done.ts'
import type { AdminFetchErrorShape } from '#core/globals/console.ts'
import type { AdminUser, TrustChange } from '#core/records/admin-users.ts'
import type { AdminReport } from '#core/records/moderation.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { newest } from '../frame/newest.ts'
import { sayFailed } from '../frame/say.ts'
import { fetchReportsAbout } from '../kit/api.ts'
import { fetchHistory, setHoneyPot, unsuspend } from './api.ts'
import { honeyPots, loadHoneyPots } from './honey-pots.ts'

const CLEARED = 'Manually cleared by admin'

export const record = reactive({
  /** As it is typed: what is shown may be somebody else's. */
  searchSecureId: '',
  lookupLoading: false,
  lookupError: null as string | null,
  user: null as AdminUser | null,
  trustHistory: [] as TrustChange[],
  reports: [] as AdminReport[],
  reportsLoading: false,
  reportsFailed: false,
  showUnsuspendModal: false,
  unsuspendReason: CLEARED,
})

/**
 * A function, so that each reset gets new arrays. It leaves out the search field and
 * `lookupLoading`, which the callers set differently.
 */
const nobody = () => ({
  user: null,
  trustHistory: [],
  reports: [],
  reportsLoading: false,
  reportsFailed: false,
  lookupError: null,
  unsuspendReason: CLEARED,
})

/** By number or secure id. */
export const changing = underWay<number | string>()

const begin = newest()
const beginReports = newest()

export async function lookupUser(secureId = record.searchSecureId.trim()) {
  if (!secureId) return
  const isNewest = begin()
  // Makes a report load for the previous person stale, so its reply can't land under the new one.
  beginReports()
  Object.assign(record, nobody(), { lookupLoading: true })
  try {
    const reply = await fetchHistory(secureId)
    if (!isNewest()) return
    // The person comes either under `user` or as the reply itself.
    const user = reply.user ?? reply
    record.user = {
      ...user,
      // Without a number, somebody can be looked at, not changed.
      user_id: user.user_id ?? user.id ?? 0,
      profile_secure_id: user.profile_secure_id || secureId,
    }
    record.trustHistory = reply.trust_score_history ?? reply.history ?? []
    // Catches its own failures, so missing reports don't turn into a lookup error. The lookup
    // counts as loading until they are in.
    await loadReports(secureId)
  } catch (error) {
    if (!isNewest()) return
    // `Object` allows the destructuring even if `null` or `undefined` was thrown.
    const { status, detail } = Object(error) as Partial<AdminFetchErrorShape>
    record.lookupError =
      status === 404
        ? 'No user found with that profile secure ID.'
        : shortText(detail, 'Failed to look up user')
  }
  if (isNewest()) record.lookupLoading = false
}

export async function loadReports(secureId: string) {
  const isNewest = beginReports()
  record.reportsLoading = true
  try {
    const { items = [] } = await fetchReportsAbout(secureId)
    if (isNewest()) Object.assign(record, { reports: items, reportsFailed: false })
  } catch {
    if (isNewest()) Object.assign(record, { reports: [], reportsFailed: true })
  }
  if (isNewest()) record.reportsLoading = false
}

export function clearUser() {
  // Both counters move on without a new request, so replies still on their way are ignored. Those
  // calls no longer clear their loading flags, hence the reset below.
  begin()
  beginReports()
  Object.assign(record, nobody(), { searchSecureId: '', lookupLoading: false })
}

/** From the list further down. */
export function loadHoneyPotUser(secureId = '') {
  record.searchSecureId = secureId
  void lookupUser()
  scrollTo({ top: 0, behavior: 'smooth' })
}

export async function toggleHoneypot() {
  const { user } = record
  if (!user) return
  // 0 is what `lookupUser` puts in for a missing number.
  if (!user.user_id) {
    useToast().show('User ID not available — cannot toggle honey-pot', 'error')
    return
  }
  const enable = !user.is_honey_pot
  await changing.run(user.user_id, async () => {
    try {
      await unlessDone(
        () => setHoneyPot(user.user_id, enable),
        async () => {
          await loadHoneyPots()
          const isOne = honeyPots.honeyPotAccounts.some(({ user_id }) => user_id === user.user_id)
          // A failed load leaves an empty list, which would look like proof that disabling worked.
          // So the list counts only if it could be read.
          return !honeyPots.failed && isOne === enable
        },
      )
      // Changes the person the request was about, not `record.user`, which may be somebody else by
      // now.
      user.is_honey_pot = enable
      useToast().show(`Honey-pot ${enable ? 'enabled' : 'disabled'} for this user`, 'success')
      await loadHoneyPots()
    } catch (error) {
      sayFailed(error, 'Failed to update honey-pot status')
    }
  })
}

export async function confirmUnsuspend() {
  const secureId = record.user?.profile_secure_id
  if (!secureId) return
  // Checked again after the wait, so that neither the dialog nor the display of another person is
  // touched.
  const isShown = () => record.user?.profile_secure_id === secureId
  await changing.run(secureId, async () => {
    try {
      await unlessDone(
        () => unsuspend(secureId, record.unsuspendReason.trim() || CLEARED),
        async () => (await fetchHistory(secureId)).user?.standing === 'active',
      )
      useToast().showOnce('User unsuspended successfully', 'success')
      if (isShown()) record.showUnsuspendModal = false
    } catch (error) {
      sayFailed(error, 'Failed to unsuspend user')
    }
    // Somebody else may have been looked up meanwhile.
    if (isShown()) await lookupUser(secureId)
  })
}
