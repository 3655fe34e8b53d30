import { computed, reactive } from 'vue'
import type { AdminUserDetail } from '#core/records/admin-users.ts'
import { useToast } from '#ui/useToast.ts'
import { newest } from '../frame/newest.ts'
import { fetchUser } from '../kit/api.ts'
import { decide } from '../kit/sanctions.ts'
import { list } from './list.ts'

type Tab = 'reports_against' | 'reports_filed' | 'trust_history' | 'suspension_history'

export const detail = reactive({
  selectedUser: null as { user_id: number } | null,
  userDetail: null as AdminUserDetail | null,
  detailLoading: false,
  /** Whose detail could not be read. */
  failedUser: null as number | null,
  activeTab: 'reports_against' as Tab,
  showUnbanModal: false,
  unbanReason: '',
})

export const tabs = computed((): { key: Tab; label: string; count?: number }[] => {
  const user = detail.userDetail
  if (!user) return []
  return [
    { key: 'reports_against', label: 'Reports Against', count: user.reports_against?.length ?? 0 },
    { key: 'reports_filed', label: 'Filed', count: user.reports_filed?.length ?? 0 },
    { key: 'trust_history', label: 'Trust History' },
    { key: 'suspension_history', label: 'Suspensions' },
  ]
})
export const isPermanentlyBanned = computed(() => detail.userDetail?.is_permanently_banned ?? false)

const begin = newest()

export async function selectUser(userId: number) {
  // What was typed about one person says nothing about the next.
  if (userId !== detail.selectedUser?.user_id) detail.unbanReason = ''
  Object.assign(detail, {
    selectedUser: { user_id: userId },
    userDetail: null,
    detailLoading: true,
    failedUser: null,
    activeTab: 'reports_against',
  })
  await read(userId)
}

async function read(userId: number) {
  const isNewest = begin()
  try {
    const found = await fetchUser(userId)
    if (!isNewest()) return
    detail.userDetail = found
    // What has changed shows in the list, too.
    const { standing } = found
    list.users = list.users.map(user => (user.user_id === userId ? { ...user, standing } : user))
  } catch {
    if (!isNewest()) return
    if (!detail.userDetail) Object.assign(detail, { selectedUser: null, failedUser: userId })
    useToast().show('Failed to load user detail', 'error')
  }
  detail.detailLoading = false
}

/** Back to the list, where there is room for one of both. */
export function closeDetail() {
  begin()
  Object.assign(detail, { selectedUser: null, userDetail: null, detailLoading: false, failedUser: null })
}

/** What is shown stays until then. Somebody else may have been opened while an answer was on its way. */
export async function reload(userId = detail.selectedUser?.user_id) {
  if (userId && detail.selectedUser?.user_id === userId) await read(userId)
}

/** Lets them in again. */
export const unsuspendUser = (user_id = detail.userDetail!.user_id) =>
  decide(
    { user_id, failed: 'Failed to unsuspend', after: () => reload(user_id) },
    'unsuspend',
    {},
    'User unsuspended',
  )

export async function unbanUser(user_id = detail.userDetail!.user_id) {
  const after = (isDone: boolean) => {
    // Somebody else's question may be open by now.
    if (isDone && detail.selectedUser?.user_id === user_id)
      Object.assign(detail, { showUnbanModal: false, unbanReason: '' })
    return reload(user_id)
  }
  const body = { reason: detail.unbanReason || null }
  await decide({ user_id, failed: 'Failed to lift ban', after }, 'unban', body, 'Permanent ban lifted')
}
