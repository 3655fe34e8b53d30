import { computed, reactive } from 'vue'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { sendSensitive, stepUp } from '../frame/step-up.ts'
import { fetchUser, sanctionPath } from './api.ts'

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
  /** Asked right before: something may have happened while the dialog was open. It says so itself. */
  isMeant?: () => Promise<boolean>
  /** What follows, also where nobody knows whether it was done: then the page tells. */
  after?: (isDone: boolean) => unknown
}

export const sanction = reactive({
  showSuspendModal: false,
  showBanModal: false,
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

const nothingTyped = { suspendReason: '', banReason: '', banConfirmText: '' }

const open = (target: Target, modal: 'showSuspendModal' | 'showBanModal') => {
  // What was typed about one person says nothing about the next.
  if (sanction.target?.user_id !== target.user_id) Object.assign(sanction, nothingTyped)
  Object.assign(sanction, { target, [modal]: true })
}
export const askToSuspend = (target: Target) => open(target, 'showSuspendModal')
export const askToBan = (target: Target) => open(target, 'showBanModal')
export const closeSanction = () => Object.assign(sanction, { showSuspendModal: false, showBanModal: false })

type Kind = Parameters<typeof sanctionPath>[1]
const wanted = { suspend: 'suspended', unsuspend: 'active', ban: 'banned', unban: 'active' }

/** Whether they stand as was decided; a suspension has its end within a minute. */
async function isSo(userId: number, kind: Kind, hours = 0): Promise<boolean> {
  const { standing, suspended_until } = await fetchUser(userId)
  const end = Date.now() + hours * 3600_000
  return (
    standing === wanted[kind] &&
    (kind !== 'suspend' || Math.abs(Date.parse(suspended_until ?? '') - end) < 60_000)
  )
}

const deciding = underWay<number>()
/** Whether something is being decided about them right now. */
export const isDeciding = (userId = sanction.target?.user_id) => userId !== undefined && deciding.has(userId)

/** Keeps somebody out, or lets them in again. */
export async function decide(
  target: Omit<Target, 'name'>,
  kind: Kind,
  body: { reason?: string | null; duration_hours?: number },
  done: string,
): Promise<void> {
  const { user_id, failed, isMeant, after } = target
  const again = () => decide(target, kind, body, done)
  await deciding.run(user_id, async () => {
    if (isMeant && !(await isMeant())) return
    const isDone = () => isSo(user_id, kind, body.duration_hours)
    const reply = await sendSensitive(sanctionPath(user_id, kind), { body, failed, again, isDone })
    if (reply) {
      useToast().showOnce(done, 'success')
      // Somebody else's question may be open by now.
      if (sanction.target?.user_id === user_id) Object.assign(closeSanction(), nothingTyped)
    }
    if (reply || !stepUp.mfaModal) await after?.(!!reply)
  })
}

export async function suspendUser() {
  if (!sanction.target || !maySuspend.value) return
  const body = { reason: sanction.suspendReason, duration_hours: effectiveSuspendHours.value }
  await decide(sanction.target, 'suspend', body, 'User suspended')
}

export async function banUser() {
  if (!sanction.target || !mayBan.value) return
  await decide(sanction.target, 'ban', { reason: sanction.banReason }, 'User permanently banned')
}
