import { callKeys } from './calls.ts'
import { chatKeys, chatTabKeys } from './chat.ts'
import { dateKeys } from './dates.ts'
import { deviceKeys } from './device.ts'
import { discoveryKeys, discoveryTabKeys } from './discovery.ts'
import { findMeKeys } from './find-me.ts'
import { gameKeys } from './games.ts'
import { giftKeys } from './gifts.ts'
import { LEFT_LIVE_DRAFT, liveKeys, liveTabKeys } from './live.ts'
import { locationKeys } from './location.ts'
import { PARTY_ANNOUNCEMENT, PARTY_DRAFT, partyKeys, SITE_PARTY_DRAFT } from './parties.ts'
import { personKeys } from './person.ts'
import { registrationKeys, registrationTabKeys } from './registration.ts'
import { sessionKeys, tabKeys } from './session.ts'
import { soundKeys } from './sound.ts'
import { verificationTabKeys } from './verification.ts'

// Each key that this folder declares, of local and of per-tab storage, stands in one of these two lists.

/** What storage holds of whoever is signed in. It dies with the session, in the app and on the site. */
export const personal: readonly string[] = [
  sessionKeys.accessToken,
  sessionKeys.refreshToken,
  sessionKeys.oldToken,
  sessionKeys.email,
  sessionKeys.nickname,
  sessionKeys.onboardingCompleted,
  sessionKeys.onboardingNeeded,
  sessionKeys.termsNeeded,
  sessionKeys.headerAvatar,
  sessionKeys.dismissedTips,
  sessionKeys.unsentTips,
  sessionKeys.stealthMode,
  sessionKeys.completenessDismissed,
  tabKeys.resetEmail,
  tabKeys.resetResent,
  tabKeys.adminStepUp,
  tabKeys.notice,
  tabKeys.ownWay,
  registrationKeys.birthday,
  registrationKeys.phoneCodeEnd,
  registrationKeys.phoneResendEnd,
  registrationKeys.phoneSentTo,
  ...Object.values(registrationTabKeys),
  locationKeys.lastPosition,
  // Religion, ethnicity and gender of whom somebody looks for. Searches that they saved are with the service.
  ...Object.values(discoveryKeys),
  ...Object.values(discoveryTabKeys),
  ...Object.values(partyKeys),
  ...Object.values(liveKeys),
  ...Object.values(liveTabKeys),
  ...Object.values(verificationTabKeys),
  gameKeys.quickMatch,
  gameKeys.enteredMatch,
  gameKeys.matchRun,
  gameKeys.awaitedResults,
  gameKeys.sentHere,
  gameKeys.takenUp,
  gameKeys.room,
  chatKeys.recentEmoji,
  chatKeys.siteRecentEmoji,
  chatKeys.tipsDismissed,
  chatKeys.riskDismissed,
  chatKeys.safetyDismissed,
  chatTabKeys.unansweredFile,
  dateKeys.openHelp,
]

/** What belongs to the device, or waits for its owner to come back. */
export const lasting: readonly string[] = [
  ...Object.values(deviceKeys),
  ...Object.values(soundKeys),
  ...Object.values(callKeys),
  gameKeys.muted,
  gameKeys.quality,
  gameKeys.raceMuted,
  locationKeys.primingShown,
  ...Object.values(findMeKeys),
  // Each message there names its writer, and so do the names of the drafts.
  chatKeys.draft,
  chatTabKeys.siteDrafts,
  chatKeys.queued,
  chatKeys.unsent,
  chatKeys.untoldLook,
  // Names its reader, too: what somebody has waved aside doesn't come back.
  chatKeys.dismissedAlerts,
  PARTY_DRAFT,
  SITE_PARTY_DRAFT,
  PARTY_ANNOUNCEMENT,
  LEFT_LIVE_DRAFT,
  ...Object.values(personKeys),
  ...Object.values(giftKeys),
  // Signing up and signing in go on while an earlier session ends.
  registrationKeys.progress,
  tabKeys.draftToken,
  tabKeys.oauthReturn,
  tabKeys.wantedPlace,
  tabKeys.fingerprint,
  sessionKeys.oauthState,
  sessionKeys.oauthStateExpiry,
  sessionKeys.oauthCodeVerifier,
  sessionKeys.providerBegan,
  sessionKeys.launchedBefore,
  sessionKeys.signedOut,
  tabKeys.endNotice,
  tabKeys.linksFollowed,
]

/** Whether a stored key is the person's. Names that end with a sign are beginnings: an id follows. */
export const isPersonal = (key: string): boolean =>
  personal.some(name => (/[_:]$/.test(name) ? key.startsWith(name) : key === name))
