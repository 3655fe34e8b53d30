import { reactive } from 'vue'
import type { GeocodeResult } from '#core/globals/modals.ts'
import { coordinatesOf } from '#core/parties/hosting.ts'
import { apiBase } from '#web/http/api-base.ts'
import { state } from '../../state.ts'
import { editing } from '../editing.ts'

/** Milliseconds, and characters. */
const PATIENCE = 10_000
const SHORTEST = 2
const SHORTEST_ADDRESS = 5

export const address = reactive({
  /** Suggestions for what is typed; nothing before somebody has looked. */
  addressResults: undefined as GeocodeResult[] | undefined,
  addressLoading: false,
})

/** Raised by each question, to whichever service: an answer that was overtaken is dropped. */
let latest = 0
/** The address that came with the pin. */
let given = ''

const isPlace = ({ lat, lng }: GeocodeResult) => lat !== null && lng !== null

function nearMe(): string | undefined {
  const { latitude, longitude } = state.userLocation
  return latitude === null ? undefined : `${longitude},${latitude}`
}

/** Somebody types. Another address isn't where the pin is; a floor or a name may be added. */
export function typeAddress(text: string) {
  const { createForm } = editing
  createForm.address = text
  if (!given || !text.includes(given)) Object.assign(createForm, { latitude: null, longitude: null })
  void searchCreateAddress()
}
/** Looks for what is typed. */
export async function searchCreateAddress() {
  const mine = ++latest
  const text = editing.createForm.address.trim()
  address.addressLoading = text.length >= SHORTEST
  if (!address.addressLoading) {
    address.addressResults = undefined
    return
  }
  const proximity = nearMe()
  const found = await window.GeocodeUtils?.searchAddressDebounced(text, proximity ? { proximity } : {})
  if (mine !== latest) return
  address.addressResults = (found ?? []).filter(isPlace)
  address.addressLoading = false
}

export function closeSuggestions() {
  latest++
  Object.assign(address, { addressResults: undefined, addressLoading: false })
}
/** A form opens, with the place that it has. */
export function beginAddress() {
  closeSuggestions()
  given = editing.createForm.latitude === null ? '' : editing.createForm.address
}

function fill(text: string) {
  given = text
  editing.createForm.address = text
}

export function selectAddress({ address: line, name, lat, lng }: GeocodeResult) {
  closeSuggestions()
  fill(line || name)
  Object.assign(editing.createForm, { latitude: lat, longitude: lng })
}

async function nameOf(latitude: number, longitude: number): Promise<string | undefined> {
  const { address: service } = __GEOCODER__
  const query = new URLSearchParams({
    lat: String(latitude),
    lon: String(longitude),
    format: 'json',
    addressdetails: '1',
  })
  const base = service.startsWith('/') ? apiBase('keep') : ''
  const reply = await fetch(`${base}${service}/reverse?${query}`, { signal: AbortSignal.timeout(PATIENCE) })
  const { display_name } = Object(reply.ok && (await reply.json()))
  return typeof display_name === 'string' ? display_name : undefined
}

/** Somebody points at the place on the map: it gets its address, or is called by its coordinates. */
export async function choosePoint(latitude: number, longitude: number) {
  closeSuggestions()
  const mine = latest
  const { createForm } = editing
  Object.assign(createForm, { latitude, longitude })
  const before = createForm.address
  address.addressLoading = true
  const name = await nameOf(latitude, longitude).catch(() => undefined)
  // Another place was chosen, or somebody types.
  if (mine !== latest || createForm !== editing.createForm || createForm.address !== before) return
  address.addressLoading = false
  const isTyped = before !== given && before.trim().length >= SHORTEST_ADDRESS
  if (name) fill(name)
  else fill(isTyped ? before : coordinatesOf({ lat: latitude, lng: longitude }))
}
