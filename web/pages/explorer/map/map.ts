import { nextTick } from 'vue'
import { placeOf, profilePlace } from '#core/find-me/people.ts'
import type { Place, SiteMap } from '#core/globals/map.ts'
import { element, icon } from '#web/frame/dom.ts'
import { loadMap } from '#web/map/load.ts'
import { state } from '../state.ts'
import { ownPin, pinOf } from './pins.ts'
import { findme } from './state.ts'

/** Where the map begins, until it knows anything better. */
const START: Place = [29.7589, -95.3677]
const START_ZOOM = 12
/** The closest that it comes by itself. */
const NEAR = 14
/** Milliseconds after which its place on the page has its size. */
const SETTLED = 200

let map: SiteMap | undefined
let opening: Promise<void> | undefined
/** Who is on the map. Drawing them again would close what somebody reads there. */
let shown = ''
/** Where the device is, once it has said so. */
let findmeMyLatLng: Place | undefined

const placeOnPage = () => document.getElementById('findme-map')

const askPosition = (then: (at: Place) => void) =>
  navigator.geolocation?.getCurrentPosition(
    ({ coords }) => {
      findmeMyLatLng = [coords.latitude, coords.longitude]
      then(findmeMyLatLng)
    },
    () => {},
  )

export function centerFindmeOnMe() {
  if (!map) return
  const known = profilePlace(state.currentUser) ?? findmeMyLatLng
  if (known) map.moveTo(known, NEAR, true)
  else askPosition(at => map?.moveTo(at, NEAR, true))
}

function centreButton() {
  const button = element('button', 'fm-center-me-btn', icon('my_location'))
  Object.assign(button, {
    type: 'button',
    title: 'Center on my location',
    ariaLabel: 'Center on my location',
  })
  button.addEventListener('click', centerFindmeOnMe)
  return button
}

/** Puts everybody on the map, and moves it so that they are all seen. */
export function renderFindmeMarkers() {
  if (!map) return
  const pins = findme.findmeUsers.flatMap(user => {
    const at = placeOf(user)
    return at ? pinOf(user, at, openFindmeModal) : []
  })
  const home = profilePlace(state.currentUser)
  const people = JSON.stringify([findme.findmeUsers, state.currentUser])
  if (people !== shown) {
    map.showPeople(pins)
    map.showOwn(home && ownPin(state.currentUser!, home))
    shown = people
  }
  const places = [...pins.map(({ at }) => at), ...(home ? [home] : [])]
  if (places.length) map.fit(places, NEAR)
}

async function open() {
  const widget = await loadMap().catch(error => void console.warn('[FindMe] No map:', error))
  findme.isMapMissing = !widget
  // It is measured as soon as it is made: it must be in sight.
  await nextTick()
  const place = placeOnPage()
  // The person may look at something else by now.
  if (!widget || !place) return
  closeFindmeMap()
  const opened = widget.create(place, {
    centre: START,
    zoom: START_ZOOM,
    maxZoom: 19,
    credit: '&copy; OpenStreetMap',
    clustered: true,
    name: 'People who are open to meet',
  })
  map = opened
  opened.addButton(centreButton())
  askPosition(at => map === opened && opened.moveTo(at, START_ZOOM))
  setTimeout(() => map === opened && refresh(), SETTLED)
}

function refresh() {
  map?.measure()
  renderFindmeMarkers()
}

/** Builds the map on its fresh place, or refreshes the one that is there. */
export async function initFindmeMap() {
  const place = placeOnPage()
  if (!place) return console.warn('[FindMe] Map container not found')
  if (map?.place === place) return refresh()
  opening ??= open().finally(() => {
    opening = undefined
  })
  await opening
}

export function closeFindmeMap() {
  map?.remove()
  map = undefined
  shown = ''
}

export function openFindmeModal(user: (typeof findme.findmeUsers)[number]) {
  map?.closePopup()
  findme.findmeModalUser = user
}
