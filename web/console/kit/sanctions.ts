import { computed, reactive } from 'vue'
import { useToast } from '#ui/useToast.ts'
import { sendSensitive } from '../frame/step-up.ts'
import { sanctionPath } from './api.ts'

// Keeping somebody out: for a time, or for good. Both dialogs belong to the person for whom they were opened, whatever
// happens to the page behind them meanwhile.

export const durations = [
  { label: '24h', hours: 24 },
  { label: '3 days', hours: 72 },
  { label: '2 weeks', hours: 336 },
  { label: '1 month', hours: 720 },
]

interface Target {
  user_id: number
  name: string
  /** Said of a refusal without words of its own. */
  failed: string
  /** What follows, before the dialog goes. */
  after?: () => unknown
}

export const sanction = reactive({
  showSuspendModal: false,
  showBanModal: false,
  /** A request is running. */
  actionLoading: false,
  suspendHours: 24,
  /** The hours are typed. */
  customDuration: false,
  customHours: '',
  suspendReason: '',
  banReason: '',
  banConfirmText: '',
  target: null as Target | null,
})

/** More is no suspension any more. */
const MOST_HOURS = 10 * 365 * 24

export const effectiveSuspendHours = computed(() => {
  const { customDuration, customHours, suspendHours } = sanction
  const hours = customDuration ? Number(customHours) : suspendHours
  return hours > 0 && hours <= MOST_HOURS ? hours : 0
})
/** When a suspension from now would end. */
export function suspendUntilLabel(now: number): string {
  const hours = effectiveSuspendHours.value
  if (!hours) return ''
  return new Date(now + hours * 3600_000).toLocaleString([], { dateStyle: 'medium', timeStyle: 'short' })
}

export const maySuspend = computed(() => !!effectiveSuspendHours.value && !!sanction.suspendReason.trim())
export const mayBan = computed(() => sanction.banConfirmText === 'BAN' && !!sanction.banReason.trim())

const open = (target: Target, modal: 'showSuspendModal' | 'showBanModal') => {
  // What was typed about one person says nothing about the next.
  if (sanction.target?.user_id !== target.user_id)
    Object.assign(sanction, { suspendReason: '', banReason: '', banConfirmText: '' })
  Object.assign(sanction, { target, [modal]: true })
}
export const askToSuspend = (target: Target) => open(target, 'showSuspendModal')
export const askToBan = (target: Target) => open(target, 'showBanModal')
export const closeSanction = () => Object.assign(sanction, { showSuspendModal: false, showBanModal: false })

async function keepOut(kind: 'suspend' | 'ban', body: object, again: () => unknown): Promise<boolean> {
  const { user_id, failed, after } = sanction.target!
  sanction.actionLoading = true
  try {
    const reply = await sendSensitive(sanctionPath(user_id, kind), { body, failed, again })
    if (reply) await after?.()
    return !!reply
  } finally {
    sanction.actionLoading = false
  }
}

export async function suspendUser() {
  if (!sanction.target || !maySuspend.value || sanction.actionLoading) return
  const body = { reason: sanction.suspendReason, duration_hours: effectiveSuspendHours.value }
  if (!(await keepOut('suspend', body, suspendUser))) return
  Object.assign(sanction, { showSuspendModal: false, suspendReason: '' })
  useToast().show('User suspended', 'success')
}

export async function banUser() {
  if (!sanction.target || !mayBan.value || sanction.actionLoading) return
  if (!(await keepOut('ban', { reason: sanction.banReason }, banUser))) return
  Object.assign(sanction, { showBanModal: false, banReason: '', banConfirmText: '' })
  useToast().show('User permanently banned', 'success')
}
