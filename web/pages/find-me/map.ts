/*
 * Shows the found people as pins on a map, together with a marker for the person's own place. The
 * map is created once, on the first successful call of initMap, and kept in a module variable.
 * Until then, drawing pins does nothing, because the calls on the map are optional. Pins take
 * their people from the shared state and lead to the same modal as the cards.
 */
import { photoOf, placeOf } from '#core/find-me/people.ts'
import type { MapPin, Place, SiteMap } from '#core/globals/map.ts'
import type { FindMeUser } from '#core/records/find-me.ts'
import { element } from '#web/frame/dom.ts'
import { loadMap } from '#web/map/load.ts'
import { photoNode } from './grid.ts'
import { openUserModal } from './modal.ts'
import { byId, state } from './state.ts'

const START: Place = [37.7749, -122.4194]
const START_ZOOM = 12
/** Pixels. */
const PIN = 40

let map: SiteMap | undefined
/**
 * Set only while a map is being opened, so that calls made in the meantime wait for the same one.
 */
let opening: Promise<void> | undefined

/**
 * Spreading splits by code points, so a name that starts with an emoji outside the basic plane
 * isn't cut in half.
 */
const firstOf = (name: string | null | undefined, otherwise: string) => [...(name ?? '')][0] ?? otherwise

function addMyMarker(at: Place) {
  map?.showOwn({
    at,
    size: PIN,
    name: 'You',
    face: () => element('span', 'findme-map-marker me', firstOf(state.currentProfile?.nick_name, 'Me')),
    popup: () => element('strong', '', 'You'),
  })
}

async function open() {
  const place = byId('map')
  const widget = await loadMap().catch(error => void console.warn('[FindMe] No map:', error))
  // The page may have dropped the container while the map was loading.
  if (!widget || !place?.isConnected) return
  map = widget.create(place, {
    centre: START,
    zoom: START_ZOOM,
    maxZoom: 18,
    credit: '&copy; OpenStreetMap contributors',
    name: 'People who are open to meet',
  })
  const goHome = (at: Place) => {
    map?.moveTo(at, START_ZOOM)
    addMyMarker(at)
  }
  const { latitude, longitude } = state.currentProfile ?? {}
  // A place in the profile spares asking the browser. If the browser refuses, the map stays at
  // START.
  if (latitude && longitude) goHome([latitude, longitude])
  else
    navigator.geolocation?.getCurrentPosition(
      ({ coords }) => goHome([coords.latitude, coords.longitude]),
      () => {},
    )
}

export function initMap(): Promise<void> {
  if (map) return Promise.resolve()
  // Cleared on success and failure alike: after a failed load the map is still unset, so the next
  // call tries again.
  opening ??= open().finally(() => {
    opening = undefined
  })
  return opening
}

/** Opens by keys, where a press on the pin opens the person's details at once. */
function popupOf(user: FindMeUser) {
  const { nick_name, age, distance } = user
  const facts = [age, distance ? `${Math.round(distance)} mi` : null].filter(Boolean).join(' • ')
  const more = Object.assign(element('button', 'findme-quiet', 'See more'), { type: 'button' })
  more.addEventListener('click', () => openUserModal(user))
  return element('div', '', element('strong', '', nick_name || 'Anonymous'), element('br'), facts, more)
}

const pinOf = (user: FindMeUser, at: Place): MapPin => ({
  at,
  size: PIN,
  name: user.nick_name || 'Anonymous',
  face: () =>
    element(
      'span',
      `findme-map-marker${photoOf(user) ? ' photo' : ''}`,
      photoNode(user, `${user.nick_name || 'User'} profile photo`, firstOf(user.nick_name, '?')),
    ),
  popup: () => popupOf(user),
  onPress: () => openUserModal(user),
})

export function renderMapMarkers() {
  map?.showPeople(
    state.allUsers.flatMap(user => {
      // Somebody without a place yields an empty array, which flatMap leaves out.
      const at = placeOf(user)
      return at ? pinOf(user, at) : []
    }),
  )
}

/** For when the map has come into sight. */
export function refreshMap() {
  map?.measure()
  renderMapMarkers()
}
