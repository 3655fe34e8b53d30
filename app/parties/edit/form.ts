import { clockTime, coordinatesOf, endOf, isToCome } from '#core/parties/hosting.ts'
import { zoneHere } from '#core/parties/zones.ts'
import type { Party, PartyCreateRequest, PartyGiftItem } from '#core/records/parties.ts'

/** Where a party is, as its host has chosen it. */
export interface ConfirmedLocation {
  /** Degrees. */
  lat: number
  lng: number
  display_name: string
}

export const locationAt = (lat: number, lng: number, name?: string | null): ConfirmedLocation => ({
  lat,
  lng,
  display_name: name || coordinatesOf({ lat, lng }),
})

/** All that a host types and chooses; numbers as typed. */
export interface PartyForm {
  party_title: string
  description: string
  /** By the clocks at the party, like all of its times: `2025-03-08T21:00`. */
  party_date: string
  /** `02:00`, which may be on the next day. */
  end_time: string
  /** What another place is looked for by. */
  search: string
  location: ConfirmedLocation | null
  party_type: string
  max_guests: string
  age_requirement_min: string
  age_requirement_max: string
  require_verified_guests: boolean
  vibe_tags: string[]
  /** Set elsewhere; they go back as they came. */
  music_genres: string[]
  /** Comma-separated. */
  bring_items: string
  /** Those that were there before: they may have commas of their own. */
  known_items: string[]
  requires_gift: boolean
  required_gift_item_id: PartyGiftItem['virtual_item_id'] | ''
  is_invite_only: boolean
  contact_phone: string
  contact_email: string
  timezone: string
}

export const emptyForm = (): PartyForm => ({
  party_title: '',
  description: '',
  party_date: '',
  end_time: '',
  search: '',
  location: null,
  party_type: '',
  max_guests: '',
  age_requirement_min: '',
  age_requirement_max: '',
  require_verified_guests: false,
  vibe_tags: [],
  music_genres: [],
  bring_items: '',
  known_items: [],
  requires_gift: false,
  required_gift_item_id: '',
  is_invite_only: false,
  contact_phone: '',
  contact_email: '',
  timezone: zoneHere(),
})

const textsIn = (list: unknown): string[] =>
  Array.isArray(list) ? list.filter(item => typeof item === 'string') : []

/** The form of a party that is there already. */
export function formOf(party: Party): PartyForm {
  const { latitude, longitude, address, required_gift_item: gift } = party
  const timezone = party.timezone || zoneHere()
  const isOnMap = !!latitude && !!longitude
  const items = textsIn(party.bring_items)
  return {
    party_title: party.party_title || '',
    description: party.description || '',
    party_date: clockTime(party.party_date, timezone),
    end_time: clockTime(party.party_end_date, timezone).slice(11),
    // An address without a place still has to be found.
    search: (!isOnMap && address) || '',
    location: isOnMap ? locationAt(latitude, longitude, address) : null,
    party_type: party.party_type || '',
    max_guests: String(party.max_guests || ''),
    age_requirement_min: String(party.age_requirement_min || ''),
    age_requirement_max: String(party.age_requirement_max || ''),
    require_verified_guests: !!party.require_verified_guests,
    vibe_tags: textsIn(party.vibe_tags),
    music_genres: textsIn(party.music_genres),
    bring_items: items.join(', '),
    known_items: items,
    requires_gift: !!gift,
    required_gift_item_id: gift?.virtual_item_id ?? '',
    is_invite_only: !!party.is_invite_only,
    contact_phone: party.contact_phone || '',
    contact_email: party.contact_email || '',
    timezone,
  }
}

const isWithin = (value: number, least: number, most: number) =>
  Number.isInteger(value) && value >= least && value <= most

/** What keeps the form from being sent. */
export interface Fault {
  field: keyof PartyForm
  text: string
}

/** All that isn't right yet, a line for each field. `changes`: what its host has edited. */
export function faultsIn(form: PartyForm, now = Date.now(), changes: Partial<PartyForm> = form): Fault[] {
  const youngest = Number(form.age_requirement_min)
  const oldest = Number(form.age_requirement_max)
  const email = form.contact_email.trim()
  const rules: [field: Fault['field'], isMet: unknown, text: string][] = [
    ['party_title', form.party_title.trim().length >= 3, 'Party title must be at least 3 characters'],
    ['description', form.description.trim().length >= 5, 'Description must be at least 5 characters'],
    ['party_date', form.party_date, 'Please pick a date and time for your party'],
    [
      'party_date',
      // While it is on, all the rest can still be put right.
      isToCome(form.party_date, form.timezone, now) || !('party_date' in changes || 'timezone' in changes),
      'Party date and time must be in the future',
    ],
    ['party_type', form.party_type, 'Please choose a party type'],
    ['max_guests', isWithin(Number(form.max_guests), 2, 500), 'Please set a guest limit between 2 and 500'],
    ['age_requirement_min', youngest, 'Please set both a minimum and maximum guest age'],
    ['age_requirement_max', oldest, 'Please set both a minimum and maximum guest age'],
    ['age_requirement_min', isWithin(youngest, 18, 99), 'Guest ages must be between 18 and 99'],
    ['age_requirement_max', isWithin(oldest, 18, 99), 'Guest ages must be between 18 and 99'],
    ['age_requirement_min', youngest <= oldest, 'Minimum guest age cannot be above the maximum'],
    [
      'contact_email',
      !email || /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email),
      'Please enter a valid email address',
    ],
    // Guests would be sent to the place before, or to wherever the host stands.
    ['search', !form.search.trim(), 'Please select an address from the suggestions'],
    // Guests would come in without one.
    [
      'required_gift_item_id',
      !form.requires_gift || form.required_gift_item_id,
      'Please choose the gift that guests need to enter',
    ],
  ]
  const broken = rules.filter(([, isMet]) => !isMet)
  return broken
    .filter(([field], n) => n === broken.findIndex(other => other[0] === field))
    .map(([field, , text]) => ({ field, text }))
}

/** What an address has at least. */
const SHORTEST_ADDRESS = 5

function itemsIn({ bring_items, known_items }: PartyForm): string[] {
  const items: string[] = []
  for (let rest = bring_items.trim(); rest; ) {
    const known = known_items.find(item => item && `${rest},`.startsWith(`${item},`))
    const item = known ?? rest.split(',', 1)[0]!
    if (item.trim()) items.push(item.trim())
    rest = rest.slice(item.length + 1).trimStart()
  }
  return items
}

/** A form without faults, as it is sent. */
export function requestOf(form: PartyForm, location: ConfirmedLocation): PartyCreateRequest {
  const { party_date, end_time } = form
  const address = location.display_name
  const [contact_phone, contact_email] = [form.contact_phone.trim(), form.contact_email.trim()]
  return {
    party_title: form.party_title,
    description: form.description,
    party_date: `${party_date}:00`,
    ...(end_time && { party_end_date: `${endOf(party_date, end_time)}:00` }),
    timezone: form.timezone,
    address: address.trim().length < SHORTEST_ADDRESS ? coordinatesOf(location) : address,
    latitude: location.lat,
    longitude: location.lng,
    party_type: form.party_type,
    max_guests: Number(form.max_guests),
    age_requirement_min: Number(form.age_requirement_min),
    age_requirement_max: Number(form.age_requirement_max),
    require_verified_guests: form.require_verified_guests,
    vibe_tags: form.vibe_tags,
    music_genres: form.music_genres,
    bring_items: itemsIn(form),
    required_gift_item_id: (form.requires_gift && form.required_gift_item_id) || null,
    is_invite_only: form.is_invite_only,
    ...(contact_phone && { contact_phone }),
    ...(contact_email && { contact_email }),
  }
}
