import { computed, watch } from 'vue'
import { discoveryKeys, discoveryTabKeys } from '#core/storage/discovery.ts'
import { personal } from '../session/personal.ts'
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

/** People come to meet somebody: there is one banner a visit. */
const ofVisit = personal<Banner | null>(() => null)
/** It has had its time. */
const isOver = personal(() => false)

const wanted: Record<Banner, () => boolean> = {
  location: () => !coordinates.value && !isAsked.value,
  photo: () => !!profile.value && !profile.value.primary_photo_url && !photoDismissed.value,
  completeness: () =>
    gates.loaded.value &&
    gates.profileCompletenessPct.value < COMPLETE_ENOUGH &&
    !isDismissed('profile_completeness'),
  tip: () => !isDismissed('first_discovery'),
}
/** The next visit goes on with those that the last one had no room for. */
function inTurn(): Banner[] {
  const names = Object.keys(wanted) as Banner[]
  const next = names.indexOf(localStorage.getItem(discoveryKeys.lastBanner) as Banner) + 1
  return [...names.slice(next), ...names.slice(0, next)]
}
/** Until the first search is in, nobody knows yet which is wanted. */
const banner = computed(() => {
  if (!started.value || isOver.value) return
  // Whether the profile could do with more is known later than the rest: what comes after it in turn waits.
  const isOpen = (each: Banner) => each === 'completeness' && !gates.loaded.value
  const name = ofVisit.value ?? inTurn().find(each => isOpen(each) || wanted[each]())
  return name && wanted[name]() ? name : undefined
})
watch(
  banner,
  name => {
    if (!name) return
    ofVisit.value = name
    localStorage.setItem(discoveryKeys.lastBanner, name)
  },
  { flush: 'sync', immediate: true },
)

/** What the explorer asks or tells over the deck. */
export const useExplorerBanner = () => ({
  banner,
  /** Nothing was asked or told at this visit. */
  isQuiet: computed(() => !ofVisit.value && !isOver.value),
  dismissPhoto,
  dismissTip: dismiss,
  /** Nothing more is told by itself until the app restarts. */
  endBanner: () => {
    isOver.value = true
  },
})
