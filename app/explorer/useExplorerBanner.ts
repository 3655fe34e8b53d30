import { computed, reactive } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import { discoveryTabKeys } from '#core/storage/discovery.ts'
import { useProfile } from '../session/useProfile.ts'
import { useEducationTips } from '../tips/useEducationTips.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import { tabFlag } from './tab-flag.ts'
import { useExplorerDeck } from './useExplorerDeck.ts'
import { useExplorerLocation } from './useExplorerLocation.ts'

export type Banner = 'location' | 'photo' | 'completeness' | 'tip'

/** Percent: a profile below it could do with more. */
const COMPLETE_ENOUGH = 60

const { coordinates, started } = useExplorerDeck()
const { isAsked } = useExplorerLocation()
const { isDismissed, dismiss } = useEducationTips()
const { profile } = useProfile()
const gates = useFeatureGates()
const [photoDismissed, dismissPhoto] = tabFlag(discoveryTabKeys.photoReminderDismissed)

/** Banners that have had their time. They may come again when the app restarts. */
const over = reactive(new Set<Banner>())
atSessionEnd(() => over.clear())

const wanted: Record<Banner, () => boolean> = {
  location: () => !coordinates.value && !isAsked.value,
  photo: () => !!profile.value && !profile.value.primary_photo_url && !photoDismissed.value,
  completeness: () =>
    gates.loaded.value &&
    gates.profileCompletenessPct.value < COMPLETE_ENOUGH &&
    !isDismissed('profile_completeness'),
  tip: () => !isDismissed('first_discovery'),
}
/** The first that is wanted. Until the first search is in, nobody knows yet which that is. */
const banner = computed(() =>
  started.value
    ? (Object.keys(wanted) as Banner[]).find(name => !over.has(name) && wanted[name]())
    : undefined,
)

/** What the explorer asks or tells over the deck: one thing at a time. */
export const useExplorerBanner = () => ({
  banner,
  dismissPhoto,
  dismissTip: dismiss,
  endBanner: (name: Banner) => over.add(name),
})
