/*
 * Turns a party into the flat fields of a form and back into a request, and holds the rules that
 * each step must meet. A party is read by formOf; on saving, rewritten lays what its host changed
 * over the party's newest state and passes the result to requestOf, which a new party's form
 * reaches directly. faultsIn applies one step's rules and gives a line for each broken field.
 * Nothing is stored here: form, earlier form and picture flag all come from the caller. requestOf
 * checks nothing itself, so the rules have to be met before it runs.
 */
import { clockTime, endOf, isToCome } from '#core/parties/hosting.ts'
import { changesIn } from '#core/parties/own-edit.ts'
import { partyTypeOf } from '#core/parties/types.ts'
import { zoneHere } from '#core/parties/zones.ts'
import type { Party, PartyCreateRequest, PartyGiftItem } from '#core/records/parties.ts'

/** All that a host types and chooses. Fields for numbers give numbers, or texts while they are empty. */
export interface CreateForm {
  party_title: string
  description: string
  party_type: string
  /** By the clocks at the party, as date fields have them: "2025-03-08" and "21:00". */
  party_date: string
  party_time: string
  /** May be on the next day. */
  party_end_time: string
  timezone: string
  /**
   * An emptied field gives '', which isWithin refuses; Number('') in requestOf would make it 0.
   */
  age_requirement_min: number | string
  age_requirement_max: number | string
  max_guests: number | string
  require_verified_guests: boolean
  address: string
  /**
   * Null together with longitude until a place is chosen. Typing an address that no longer
   * contains the one that came with the pin clears both.
   */
  latitude: number | null
  longitude: number | null
  bring_items: string[]
  /**
   * Typed but not yet in bring_items, and never sent from here. Checking the last step moves it
   * into the list first.
   */
  newBringItem: string
  contact_phone: string
  contact_email: string
  /** Among the chosen photos and videos; -1 as long as none was made the main one. */
  mediaPrimary: number
  requires_gift: boolean
  required_gift_item_id: PartyGiftItem['virtual_item_id'] | ''
  is_invite_only: boolean
}

/**
 * A function, so that each form has its own bring_items and can be compared with an untouched
 * copy.
 */
export const emptyForm = (): CreateForm => ({
  party_title: '',
  description: '',
  party_type: 'other',
  party_date: '',
  party_time: '',
  party_end_time: '',
  timezone: zoneHere('UTC'),
  age_requirement_min: 18,
  age_requirement_max: 99,
  max_guests: 50,
  require_verified_guests: false,
  address: '',
  latitude: null,
  longitude: null,
  bring_items: [],
  newBringItem: '',
  contact_phone: '',
  contact_email: '',
  mediaPrimary: -1,
  requires_gift: false,
  required_gift_item_id: '',
  is_invite_only: false,
})

/** The form of a party that is there already. */
export function formOf(party: Party): CreateForm {
  const form = emptyForm()
  // Settled before any time is read, because the same moment has another date and hour in another
  // zone.
  const timezone = party.timezone || form.timezone
  // "2025-03-08T21:00" gives "2025-03-08" and "21:00". An empty text leaves both ''.
  const [party_date = '', party_time = ''] = clockTime(party.party_date, timezone).split('T')
  const { required_gift_item: gift } = party
  // Numbers fall back with ??, so that a stored 0 stays; texts use ||, so that an empty one falls
  // back too. What a party doesn't have, such as mediaPrimary, keeps its value from the empty
  // form.
  return {
    ...form,
    party_title: party.party_title || '',
    description: party.description || '',
    party_type: party.party_type || form.party_type,
    party_date,
    party_time,
    party_end_time: clockTime(party.party_end_date, timezone).slice(11),
    timezone,
    age_requirement_min: party.age_requirement_min ?? form.age_requirement_min,
    age_requirement_max: party.age_requirement_max ?? form.age_requirement_max,
    max_guests: party.max_guests ?? form.max_guests,
    require_verified_guests: !!party.require_verified_guests,
    address: party.address || '',
    latitude: party.latitude ?? null,
    longitude: party.longitude ?? null,
    bring_items: (party.bring_items ?? []).filter(item => typeof item === 'string'),
    contact_phone: party.contact_phone || '',
    contact_email: party.contact_email || '',
    requires_gift: !!gift,
    required_gift_item_id: gift?.virtual_item_id ?? '',
    is_invite_only: !!party.is_invite_only,
  }
}

const startOf = ({ party_date, party_time }: CreateForm) => `${party_date}T${party_time}`
/**
 * '' is refused by itself because Number('') is 0 and would pass in a range that includes 0. "20"
 * passes for 18 to 99, 18.5 doesn't.
 */
const isWithin = (value: number | string, least: number, most: number) =>
  value !== '' && Number.isInteger(Number(value)) && Number(value) >= least && Number(value) <= most

/** What keeps a step from being left. */
export interface Fault {
  /**
   * 'mediaFiles' is no field of the form; it carries the fault of a missing picture, and choosing
   * a file clears it by that name.
   */
  field: keyof CreateForm | 'mediaFiles'
  text: string
}
/**
 * isMet counts by truthiness: an empty text, a length of 0 or a type that isn't found breaks the
 * rule.
 */
type Rule = [field: Fault['field'], isMet: unknown, text: string]

/**
 * Together these fix the moment of the start: another zone alone moves it, even with the same date
 * and time.
 */
const WHEN = ['party_date', 'party_time', 'timezone'] as const

/**
 * Step 1 is at index 0, and there must be as many entries as STEPS. Within a step, the order
 * decides which text a field shows.
 */
const steps: ((form: CreateForm, hasPicture: boolean, before: CreateForm) => Rule[])[] = [
  form => {
    // Measured without outer blanks, as requestOf sends them: " ab " counts as 2 and is refused.
    const [title, description] = [form.party_title.trim().length, form.description.trim().length]
    return [
      ['party_title', title >= 3, 'Party title must be at least 3 characters'],
      ['party_title', title <= 200, 'Party title must be under 200 characters'],
      ['description', description >= 5, 'Description must be at least 5 characters'],
      ['description', description <= 2000, 'Description must be under 2000 characters'],
      ['party_type', partyTypeOf(form.party_type), 'Please select a party type'],
    ]
  },
  (form, _, before) => {
    const { age_requirement_min: youngest, age_requirement_max: oldest } = form
    // While it is on, all the rest can still be put right.
    const isAsBefore = WHEN.every(field => form[field] === before[field])
    return [
      ['party_date', form.party_date, 'Please select a date'],
      ['party_time', form.party_time, 'Please select a start time'],
      [
        'party_date',
        isAsBefore || isToCome(startOf(form), form.timezone),
        'Party date & time must be in the future',
      ],
      ['age_requirement_min', isWithin(youngest, 18, 99), 'Minimum age must be between 18 and 99'],
      ['age_requirement_max', isWithin(oldest, 18, 99), 'Maximum age must be between 18 and 99'],
      ['age_requirement_min', Number(youngest) <= Number(oldest), 'Minimum age cannot exceed maximum age'],
      ['max_guests', isWithin(form.max_guests, 1, 9999), 'Max guests must be between 1 and 9999'],
    ]
  },
  form => [
    ['address', form.address.trim().length >= 5, 'Please search and select an address'],
    [
      'address',
      form.latitude !== null && form.longitude !== null,
      'Please select an address from the suggestions',
    ],
  ],
  (form, hasPicture) => [
    ['newBringItem', form.bring_items.length, 'Please add at least one "bring" item'],
    ['mediaFiles', hasPicture, 'Please upload at least one photo for your party'],
  ],
]

/** All that isn't right yet in a step, from 1 on, a line for each field. `before`: as the service has it. */
export function faultsIn(step: number, form: CreateForm, hasPicture: boolean, before = emptyForm()): Fault[] {
  // The step must be from 1 to the number of entries; any other finds no function and throws.
  const broken = steps[step - 1]!(form, hasPicture, before).filter(([, isMet]) => !isMet)
  // Keeps a rule only if it is the first broken one of its field. Ages 120 to 99 break both the
  // range and the order of age_requirement_min, and only the range is told.
  return broken
    .filter(([field], n) => n === broken.findIndex(other => other[0] === field))
    .map(([field, , text]) => ({ field, text }))
}

const PLACE = ['address', 'latitude', 'longitude'] as const

/** A party as it is now, with what its host has edited in the form. */
export function rewritten(now: Party, form: CreateForm, before: CreateForm): PartyCreateRequest {
  // Compared with the form as it opened, not with the party now. If the host raises max_guests
  // from 50 to 80 while the description changes elsewhere, 80 is sent with the new description.
  const changes = changesIn(form, before)
  // An address and its pin belong together.
  const isMoved = PLACE.some(field => field in changes)
  // One changed field brings all three from the form, or a new pin could go out with an address
  // from the newest party. Without a change this is false, and spreading it adds nothing.
  const place = isMoved && Object.fromEntries(PLACE.map(field => [field, form[field]]))
  return requestOf({ ...formOf(now), ...changes, ...place })
}

/** A form without faults, as it is sent. */
export function requestOf(form: CreateForm): PartyCreateRequest {
  const start = startOf(form)
  // Trimmed before the test below, so that a field of mere blanks counts as empty and is left out.
  const [contact_phone, contact_email] = [form.contact_phone.trim(), form.contact_email.trim()]
  // Optional fields are left out rather than sent empty, since spreading '' or false adds no key.
  // The start goes as local time with seconds, "2025-03-08T21:00:00", and needs the timezone
  // beside it to be a moment.
  return {
    party_title: form.party_title.trim(),
    description: form.description.trim(),
    party_type: form.party_type,
    party_date: `${start}:00`,
    timezone: form.timezone,
    address: form.address.trim(),
    latitude: form.latitude,
    longitude: form.longitude,
    bring_items: form.bring_items,
    age_requirement_min: Number(form.age_requirement_min),
    age_requirement_max: Number(form.age_requirement_max),
    max_guests: Number(form.max_guests),
    require_verified_guests: form.require_verified_guests,
    ...(form.party_end_time && { party_end_date: `${endOf(start, form.party_end_time)}:00` }),
    ...(contact_phone && { contact_phone }),
    ...(contact_email && { contact_email }),
    ...(form.requires_gift &&
      form.required_gift_item_id && { required_gift_item_id: form.required_gift_item_id }),
    is_invite_only: form.is_invite_only,
  }
}
