/*
 * Shows the gate modal against a made-up status instead of a fetched one. The first three buttons
 * write that status into `window.FeatureGates` before they open the modal; the last plays the
 * return to the page.
 */
import type { FeatureGateStatus, GatedFeature } from '#core/records/gates.ts'
import type { Subject } from '../subject.ts'

const missing = (...keys: string[]) => ({ missing: keys.map(key => ({ key, label: key, action: '' })) })

/** Somebody who has a photo and little else. */
const sample = {
  gates: { can_like: false, can_message: false, can_host_party: true },
  requirements: {
    like: missing('email_verified', 'profile_30_pct'),
    message: missing('liveness_verified', 'need_3_photos'),
    host_party: missing(),
  },
  profile_completeness: { total_pct: 20 },
  verification: { liveness: false, gov_id: true },
} as unknown as FeatureGateStatus

const open = (feature: GatedFeature) => () => {
  // Stamped at the press, so the sample is as new as the click. Without `FeatureGates` this line
  // throws, whereas a missing `GateModal` is passed over.
  Object.assign(window.FeatureGates!, { _data: sample, _timestamp: Date.now() })
  window.GateModal?.open({ feature, resumeAction: 'message' })
}

export default {
  title: 'Gates',
  buttons: {
    Liking: open('like'),
    Messaging: open('message'),
    'All met': open('host_party'),
    'Come back': () => {
      // The address changes without a reload, and its `message` matches the handler's key below.
      history.replaceState(null, '', '?resumeAction=message#gates')
      return window.GateModal?.handleResumeAction({
        message: () => window.DialogUtils?.info('Here we go on.'),
      })
    },
  },
} satisfies Subject
