import { computed, shallowRef, watch } from 'vue'
import { useRouter } from 'vue-router'
import { useScreenInFront } from '#ui/screen.ts'
import { useLater } from '#ui/useLater.ts'
import { wayBack } from '../trust/way-back.ts'

/** Milliseconds until the screen has settled enough for something to open over it by itself. */
const SETTLED = 350
/** Milliseconds to see the new photo before the way back. */
const SEEN = 900

interface Ways {
  /** None: the list could not be read. */
  photoCount?: number
  /** Also opens the phone's own photos by itself, where that is possible. */
  addPhoto?: () => unknown
  openEditor: () => unknown
}

/** A closed gate sends people here for what is missing; this takes them to it, and back. */
export function useGateVisit() {
  const router = useRouter()
  const { currentRoute } = router
  const inFront = useScreenInFront()
  /** The address by which this tab was last opened: what lies over it has one of its own. */
  const route = shallowRef({ fullPath: '', query: {} as typeof currentRoute.value.query })
  const address = computed(() => (inFront.value ? currentRoute.value.fullPath : undefined))
  watch(
    address,
    isHere => {
      if (isHere) route.value = currentRoute.value
    },
    { immediate: true },
  )

  const isVisit = computed(() => !!route.value.query.returnTo)
  /** Each arrival is dealt with once, however often the person looks elsewhere meanwhile. */
  let handled = ''
  let awaitsPhoto = false

  const later = useLater()
  function soon(act: () => unknown, ms: number) {
    const { value: here } = address
    later(() => here && address.value === here && act(), ms)
  }

  function arrive({ photoCount, addPhoto, openEditor }: Ways) {
    const { fullPath, query } = route.value
    if (!isVisit.value || fullPath === handled) return
    handled = fullPath
    const key = String(query.gateKey ?? '')
    if (key === 'age_verified' || /^profile_\d+_pct$/.test(key)) soon(openEditor, SETTLED)
    else if (key.startsWith('need_') || photoCount === 0) {
      awaitsPhoto = true
      if (addPhoto) soon(addPhoto, SETTLED)
    }
  }

  function goBack() {
    const asker = wayBack(route.value.query)
    if (asker) void router.push(asker)
  }
  function photoAdded(count: number) {
    const needed = route.value.query.gateKey === 'need_3_photos' ? 3 : 1
    if (!isVisit.value || !awaitsPhoto || count < needed) return
    awaitsPhoto = false
    soon(goBack, SEEN)
  }

  return { address, isVisit, arrive, photoAdded, goBack }
}
export type GateVisit = ReturnType<typeof useGateVisit>
