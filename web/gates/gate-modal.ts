/*
 * Shows which steps still keep a feature closed, and picks up the interrupted action once the user
 * is back. Opening draws the checklist from the feature gates; a step's button leaves for its page
 * and takes the pending action along in the address. On return, handleResumeAction reads that
 * action, refreshes the gates and then tells the user how things stand. An open modal also closes
 * by itself when a newly read status opens its feature.
 */
import type { GateModalModule, GateRequirement, ResumeAction } from '#core/globals/gates.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import { STEPS_MISSING } from '#core/trust/gates.ts'
import { element, icon } from '../frame/dom.ts'
import { modalKind } from '../modal/kind.ts'
import { button, card, heading } from '../modal/parts.ts'
import { leaveFor, takeResumeAction } from './return-address.ts'

const FEATURE_LABELS: GateModalModule['FEATURE_LABELS'] = {
  like: 'Liking Profiles',
  message: 'Messaging',
  schedule_date: 'Date Scheduling',
  accept_date: 'Accepting Dates',
  host_party: 'Hosting Parties',
  join_party: 'Joining Parties',
  go_live: 'Going Live',
}

/** What is told of an action, and the feature that it needs. */
const resumed: Record<ResumeAction, [feature: GatedFeature, words: string]> = {
  'bulk-messaging': ['message', 'Verified! You can now send bulk messages.'],
  'bulk-schedule': ['schedule_date', 'Verified! You can now schedule bulk dates.'],
  message: ['message', 'Verified! You can now send messages.'],
  like: ['like', 'Verified! You can now like profiles.'],
  schedule: ['schedule_date', 'Verified! You can now schedule dates.'],
  'host-party': ['host_party', 'Verified! You can now host parties.'],
  'join-party': ['join_party', 'Verified! You can now join parties.'],
}

/**
 * Names can come from the page's address, so inherited ones such as "toString" must give
 * undefined, not a function of Object.prototype.
 */
const own = <T>(table: Partial<Record<string, T>> | undefined, name: string): T | undefined =>
  table && Object.hasOwn(table, name) ? table[name] : undefined

function progress(requirements: GateRequirement[]) {
  const total = requirements.length
  const done = requirements.filter(({ completed }) => completed).length
  // One of three done gives 33%. An empty list gives 0, where the division would give NaN.
  const percent = total ? Math.round((done * 100) / total) : 0
  const bar = element('div', 'gate-bar', element('div'))
  ;(bar.firstElementChild as HTMLElement).style.width = `${percent}%`
  const words = element('span', '', `${done} of ${total} complete`)
  return element('div', 'gate-progress', words, element('span', '', `${percent}%`), bar)
}

/**
 * A completed step shows only a tick and its label. An open one gets a button if it has a route,
 * else the word "Pending", whatever its actionLabel says.
 */
function row({ completed, icon: sign, label, actionLabel, actionRoute }: GateRequirement) {
  const words = element('span', 'gate-label', label)
  if (completed) return element('li', 'done', icon('check_circle', 'filled'), words)
  const step = actionRoute
    ? button(actionLabel || 'Complete', 'quiet', () => leave(actionRoute))
    : element('span', 'gate-pending', 'Pending')
  return element('li', '', icon(sign || 'lock'), words, step)
}

/** Pages link the sheet; the app, where this modal hardly ever opens, doesn't. */
function linkSheet() {
  const address = '/css/gate-modal.css'
  // Compares the attribute as written, so a page has to link the sheet by exactly this address to
  // avoid a second copy.
  if (document.querySelector(`link[href="${address}"]`)) return
  const link = element('link')
  link.rel = 'stylesheet'
  link.href = address
  document.head.append(link)
}

/** The closed feature that the modal is about. */
let shown: GatedFeature
// The missing check may be passed on another device.
window.addEventListener('lu:gates-read', () => {
  // The overlay is checked first because the event comes with every status read, also when no
  // modal is open and shown is unset or left from an earlier one.
  if (kind._overlay && window.FeatureGates?.canDo(shown)) kind.close()
})

const kind = Object.assign(modalKind('gate-modal'), {
  _pendingResumeAction: null as ResumeAction | null,
  FEATURE_LABELS,

  open(options?: Parameters<GateModalModule['open']>[0]) {
    if (!options?.feature) return
    const { feature, resumeAction } = options
    kind._pendingResumeAction = resumeAction ?? null
    // Takes away a modal that is still open, so that two never stand over each other.
    kind.close()
    shown = feature
    linkSheet()
    const requirements = window.FeatureGates?.allRequirementsFor(feature) ?? []
    const title = `Unlock ${own(FEATURE_LABELS, feature) ?? feature}`
    const trustCenter = element('a', 'gate-trust', icon('verified_user'), 'Go to Trust Center')
    trustCenter.href = '/trust-center'
    trustCenter.addEventListener('click', event => {
      // The plain link would lose the way back; leave() adds the return address and the pending
      // action.
      event.preventDefault()
      leave('/trust-center')
    })
    kind._show(
      card(
        [
          heading('lock', title, ['Complete these steps to unlock this feature'], 'centred'),
          progress(requirements),
          element('ul', 'gate-steps', ...requirements.map(row)),
        ],
        [trustCenter, button('Close', 'quiet', kind.close)],
      ),
    )
  },

  // Does nothing unless the address carries an action. The returned promise settles before the
  // handler has run, as that follows 300 ms later.
  handleResumeAction(handlers?: Partial<Record<string, () => void>>) {
    const action = takeResumeAction()
    if (!action) return
    const goOn = () => {
      // An action that the table doesn't know has no feature to check and gets the general words.
      const [feature, words = 'Verification complete!'] = own(resumed, action) ?? []
      // Compared with false, so that a page without the gates module goes on to the success
      // message.
      if (feature && window.FeatureGates?.canDo(feature) === false)
        window.ToastUtils?.show(STEPS_MISSING, 'info')
      else window.ToastUtils?.show(words, 'success')
      const handler = own(handlers, action)
      if (typeof handler === 'function') setTimeout(handler, 300)
    }
    // The gates are read anew first: an old status would still list the check that was just
    // passed.
    return (window.FeatureGates?.refresh() ?? Promise.resolve()).then(goOn)
  },
})

/**
 * The pending action is read after close(), so closing must not clear it.
 */
function leave(route: string) {
  kind.close()
  leaveFor(route, kind._pendingResumeAction)
}

window.GateModal = kind
