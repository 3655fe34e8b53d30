/*
 * Takes the party form through its life against a played service: the checks of its steps, the way
 * from a party to a request and back, saving, media, lost answers and the choice of a place. The
 * tests call the functions directly and read the shared `editing`, `mediaFiles` and `state`, with
 * no component rendered. Because that state outlasts a test, the form is closed before each one,
 * and tests that leave files waiting remove them at their end.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Party } from '#core/records/parties.ts'
import { state } from '../state.ts'
import { type Asked, openPage, party, refusal } from '../test-page.ts'
import { partyDraft } from './draft.ts'
import { editing } from './editing.ts'
import { type CreateForm, emptyForm, faultsIn, formOf, requestOf, rewritten } from './form.ts'
import { addMediaFile, mediaFiles, primaryMedia, removeMediaFile, setMediaPrimary } from './media/media.ts'
import { closeCreateModal, editParty, openCreatePartyModal } from './open.ts'
import { address, choosePoint, searchCreateAddress, selectAddress, typeAddress } from './place/address.ts'
import { addBringItem } from './steps.ts'
import { submitCreateParty } from './submit.ts'

// There are no pictures without a browser.
vi.mock('#ui/images.ts', () => {
  // The content is swapped, so that a later test can tell the processed file from the chosen one.
  const bare = async ({ name, type }: File) => new File(['without its place'], name, { type })
  return { pictureOnly: bare, withoutPlace: bare }
})

const lost = new TypeError('Failed to fetch')
/**
 * Passes the checks of all four steps, so a test changes just what it is about. The date lies far
 * ahead because step 2 wants one in the future.
 */
const good: CreateForm = {
  ...emptyForm(),
  party_title: 'Soup',
  description: 'Stars',
  party_date: '2035-08-07',
  party_time: '23:00',
  timezone: 'America/New_York',
  address: '9 Cherry Street',
  latitude: 40.7,
  longitude: -74,
  bring_items: ['A bowl'],
}

// A row holds the step, the changes to `good` and the first fault expected, undefined where the
// step passes. Limits are tried on both sides: 200 characters pass and 201 don't, 9999 guests pass
// and 10,000 don't. Outer spaces don't count, so ' ab ' has two characters and 'four ' has four.
test.each([
  [1, {}, undefined],
  [1, { party_title: ' ab ' }, 'Party title must be at least 3 characters'],
  [1, { party_title: 'x'.repeat(200) }, undefined],
  [1, { party_title: 'x'.repeat(201) }, 'Party title must be under 200 characters'],
  [1, { description: 'four ' }, 'Description must be at least 5 characters'],
  [1, { description: 'x'.repeat(2001) }, 'Description must be under 2000 characters'],
  [1, { party_type: 'rave' }, 'Please select a party type'],
  [2, { party_date: '' }, 'Please select a date'],
  [2, { party_time: '' }, 'Please select a start time'],
  [2, { party_date: '2025-01-01' }, 'Party date & time must be in the future'],
  [2, { age_requirement_min: 17 }, 'Minimum age must be between 18 and 99'],
  [2, { age_requirement_max: '' }, 'Maximum age must be between 18 and 99'],
  [2, { age_requirement_min: 30, age_requirement_max: 25 }, 'Minimum age cannot exceed maximum age'],
  [2, { max_guests: 0 }, 'Max guests must be between 1 and 9999'],
  [2, { max_guests: 9999 }, undefined],
  [2, { max_guests: 10_000 }, 'Max guests must be between 1 and 9999'],
  [3, { address: 'Here' }, 'Please search and select an address'],
  [3, { latitude: null }, 'Please select an address from the suggestions'],
  [4, {}, undefined],
  [4, { bring_items: [] }, 'Please add at least one "bring" item'],
] as [number, Partial<CreateForm>, string?][])('step %i with %j: %s', (step, changes, text) => {
  // The third argument tells whether the party has a photo.
  expect(faultsIn(step, { ...good, ...changes }, true)[0]?.text).toBe(text)
  // The row of step 4 that passes is tried again without a photo, which must then be the fault.
  if (step === 4 && !text)
    expect(faultsIn(4, good, false)[0]?.text).toBe('Please upload at least one photo for your party')
})
test('a party that is on can still be put right', () => {
  const begun = { ...good, party_date: '2025-01-01' }
  // The fourth argument is the form as it was before editing. Its date is the same, so having
  // passed is no fault, even though `max_guests` has changed.
  expect(faultsIn(2, { ...begun, max_guests: 30 }, true, begun)).toEqual([])
})

test('a party that is opened and saved stays as it was, by the clocks at the party', () => {
  // The times carry no offset and the zone is Tokyo: they must come back letter for letter,
  // wherever the test runs.
  const before = {
    party_title: 'Soup',
    description: 'Stars',
    party_type: 'dinner_party',
    party_date: '2035-08-07T23:00:00',
    party_end_date: '2035-08-08T02:00:00',
    timezone: 'Asia/Tokyo',
    address: '9 Cherry Street',
    latitude: 40.7,
    longitude: -74,
    bring_items: ['Salt, pepper'],
    age_requirement_min: 21,
    age_requirement_max: 45,
    max_guests: 12,
    require_verified_guests: true,
    contact_phone: '+1-5550100',
    is_invite_only: true,
  }
  const gift = { virtual_item_id: 3, emoji: '☕', name: 'Coffee', price_cents: 300 }
  const request = requestOf(formOf({ ...before, required_gift_item: gift } as unknown as Party))
  // The gift goes in as a whole record and comes out as its id, 3.
  expect(request).toEqual({ ...before, required_gift_item_id: 3 })
  // Asking for a gift without having chosen one sends no id, not an empty one.
  expect(requestOf({ ...good, requires_gift: true })).not.toHaveProperty('required_gift_item_id')
})

test('what was edited here goes into the party as it is now', () => {
  const edited = { ...good, max_guests: 12, address: '9 Cherry Street, sixth floor' }
  const now = { ...requestOf(good), party_title: 'Hot soup', latitude: 41 } as unknown as Party
  // `good` is where the editing began. The title changed only in the service, so 'Hot soup' stays;
  // the guests and the address changed here, so they win. The pin goes with its address: latitude
  // 40.7 replaces the 41 of the service.
  expect(rewritten(now, edited, good)).toEqual({ ...requestOf(edited), party_title: 'Hot soup' })
})

/** A form that can be saved, with photos of these names. */
function open(answer: (asked: Asked) => unknown, ...photos: string[]) {
  const page = openPage(answer)
  openCreatePartyModal()
  editing.createForm = { ...good }
  choose(...photos)
  return page
}
const choose = (...names: string[]) => {
  const files = names.map(
    name => new File(['x'], name, { type: name.endsWith('mp4') ? 'video/mp4' : 'image/png' }),
  )
  // Files are kept by party, with 0 for one that has no id yet.
  addMediaFile({ target: { files, value: '' } } as never, editing.editingPartyId ?? 0)
}
const posts = (asked: Asked[], end: string) =>
  asked.filter(({ path }) => path.endsWith(end)).map(({ body }) => body)

beforeEach(() => {
  closeCreateModal()
  // Only the two methods for object addresses are replaced; `URL` itself can still parse.
  vi.stubGlobal('URL', Object.assign(URL, { createObjectURL: () => 'blob:x', revokeObjectURL() {} }))
})

test('a new party is saved, its photos follow, and what fails waits in its form', async () => {
  const { asked, toasts } = open(
    ({ path, body }) => {
      if (path.endsWith('/create')) return { party_id: 40 }
      // Just the second file fails, which shows whether the third is still sent.
      if (path.endsWith('/media')) return (body.file as File).name === 'b.png' ? 500 : {}
      if (path.endsWith('/my-parties')) return { hosted_parties: [party(40)] }
      return party(40)
    },
    'a.mp4',
    'b.png',
    'c.png',
  )
  setMediaPrimary(2)
  expect(primaryMedia.value?.file.name).toBe('c.png')
  await submitCreateParty()
  // The party counts as created although a file failed. The number in the message starts at 1, so
  // `b.png` is 2.
  expect(toasts).toEqual(['Party created successfully!', 'Failed to upload media file 2'])
  expect(posts(asked, '/media').map(({ media_type, is_primary }) => [media_type, is_primary])).toEqual([
    ['video', 'false'],
    ['image', 'false'],
    ['image', 'true'],
  ])
  // The video is included: it too was processed before it went out.
  for (const { file } of posts(asked, '/media')) expect(await (file as File).text()).toBe('without its place')
  expect([editing.showCreateModal, state.partyMap.activeView, location.search]).toEqual([
    false,
    'manage',
    '?view=manage',
  ])
  editParty(party(40))
  // Opening the party again brings back the file that failed, without the two that arrived.
  await vi.waitFor(() => expect(mediaFiles.value.map(({ file }) => file.name)).toEqual(['b.png']))
  // Waiting files survive the closing of the form, so this one would otherwise be left over.
  removeMediaFile(0)
})

test('an answer that got lost makes no second party', async () => {
  const parties: object[] = []
  const { asked, toasts } = open(({ path, body }) => {
    if (path.endsWith('/my-parties')) return { hosted_parties: parties }
    if (!path.endsWith('/create')) return party(41)
    // The party is stored before the answer gets lost, so `/my-parties` lists it although the
    // creation seems to have failed.
    parties.push({ ...body, party_id: 41 })
    return lost
  }, 'a.png')
  // Two submissions at once, as by a double press: one party is created, and the photo still goes
  // to 41, the id found in the list.
  await Promise.all([submitCreateParty(), submitCreateParty()])
  expect([posts(asked, '/create').length, posts(asked, '/41/media').length]).toEqual([1, 1])
  expect(toasts).toEqual(['Party created successfully!'])
})

test('a party whose page ended before the answer gets its photo, and nobody writes it anew', async () => {
  // What the earlier page had sent. Party 42 is listed with the same title and date, and so is
  // recognized as its result.
  const sent = { party_title: 'Soup', party_date: '2035-08-07T23:00:00' }
  const { asked } = open(
    ({ path }) => (path.endsWith('/my-parties') ? { hosted_parties: [party(42, sent)] } : party(42)),
    'a.png',
  )
  // Under 0 the device keeps the form of a new party; `sent` marks that its creation was already
  // asked for.
  partyDraft(0).keep({ changes: good, sent })
  closeCreateModal()
  openCreatePartyModal()
  await vi.waitFor(() => expect(posts(asked, '/42/media').length).toBe(1))
  // The form starts empty and without files: keeping them would invite a second party with the
  // same content.
  expect([editing.createForm.party_title, mediaFiles.value.length]).toEqual(['', 0])
  expect(posts(asked, '/create')).toEqual([])
})

// Where no toast is expected, the gate must open in its place.
test.each([
  [
    'a refusal',
    refusal(409, 'Party date and time must be in the future'),
    'Party date and time must be in the future',
  ],
  ['no words', 500, 'Failed to create party'],
  ['a closed gate', refusal(403, { error: 'feature_gate_blocked' }), undefined],
])('%s leaves the form as it is', async (_, answer, toast) => {
  const { toasts } = open(({ path }) => (path.endsWith('/create') ? answer : {}), 'a.png')
  const openGate = vi.fn()
  vi.stubGlobal('GateModal', { open: openGate })
  await submitCreateParty()
  // The form stays open and can be submitted again, as `createSubmitting` is back to false.
  expect([toasts, editing.showCreateModal, editing.createSubmitting]).toEqual([
    toast ? [toast] : [],
    true,
    false,
  ])
  expect(editing.createForm.party_title).toBe('Soup')
  await vi.waitFor(() => expect(openGate).toHaveBeenCalledTimes(toast ? 0 : 1))
  removeMediaFile(0)
})

test('the main picture stays the main one when another one goes', () => {
  const { toasts } = open(() => ({}), 'a.png', 'b.png', 'c.png')
  setMediaPrimary(1)
  removeMediaFile(0)
  // `b.png` has moved from index 1 to 0, so the mark must follow the file and not the position.
  expect(primaryMedia.value?.file.name).toBe('b.png')
  removeMediaFile(0)
  // Here the main picture itself was removed, and the one that is left takes its place.
  expect(primaryMedia.value?.file.name).toBe('c.png')
  removeMediaFile(0)
  const large = (type: string, megabytes: number) => {
    const file = new File(['x'], 'x', { type })
    Object.defineProperty(file, 'size', { value: megabytes * 1024 * 1024 })
    return file
  }
  // Limits depend on the type: 12 MB is too much for an image but fine for a video, which is
  // refused at 51 MB.
  const files = [
    large('image/png', 12),
    large('video/mp4', 12),
    large('video/mp4', 51),
    large('text/plain', 1),
  ]
  addMediaFile({ target: { files, value: '' } } as never, 0)
  expect(toasts).toEqual([
    'Images must be under 10MB',
    'Videos must be under 50MB',
    'Only images and videos are allowed',
  ])
  // The video of 12 MB was the one file accepted.
  removeMediaFile(0)
})

test('what is typed to bring is added once', () => {
  const { toasts } = open(() => ({}))
  // The spaces around 'A spoon' are cut, 'A bowl' is in the form already, and the blank is passed
  // over without a toast.
  for (const item of [' A spoon ', 'A bowl', ' ']) {
    editing.createForm.newBringItem = item
    addBringItem()
  }
  expect([editing.createForm.bring_items, toasts]).toEqual([['A bowl', 'A spoon'], ['Item already added']])
})

test('a place belongs to what was chosen last', async () => {
  // Lookups stay open until the test answers them, so it can decide their order.
  const answers: ((reply: unknown) => void)[] = []
  open(({ path }) => (path.endsWith('/reverse') ? new Promise(resolve => answers.push(resolve)) : {}))
  const { createForm } = editing
  createForm.address = ''
  const [first, second] = [choosePoint(1, 1), choosePoint(40.7128, -74.006)]
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  // The later point is answered first, and with a failure; the name for the earlier one comes
  // after it and must be ignored. What remains are the later coordinates with five decimals, so
  // 40.7128 reads 40.71280.
  answers[1]!(500)
  answers[0]!({ display_name: 'Far away' })
  await Promise.all([first, second])
  expect(createForm.address).toBe('40.71280, -74.00600')

  createForm.address = '9 Cherry Street, sixth floor'
  const third = choosePoint(40.71, -74)
  await vi.waitFor(() => expect(answers).toHaveLength(3))
  answers[2]!(500)
  await third
  // After a failed lookup the written address stays and just the pin moves.
  expect(createForm).toMatchObject({ address: '9 Cherry Street, sixth floor', latitude: 40.71 })

  const place = { name: 'Bakery', address: '', lat: 2, lng: 3 }
  vi.stubGlobal('GeocodeUtils', { searchAddressDebounced: async () => [place, { ...place, lat: null }] })
  const search = searchCreateAddress()
  // Chosen while the search is still running: its late results must not open the list again. As
  // the place has no address, its name is used.
  selectAddress(place)
  await search
  expect([address.addressResults, createForm.address, createForm.latitude]).toEqual([undefined, 'Bakery', 2])

  // What is added leaves the pin; another address has another one.
  typeAddress('Bakery, second floor')
  expect(createForm.latitude).toBe(2)
  typeAddress('9 Cherry Street')
  expect([createForm.latitude, createForm.longitude]).toEqual([null, null])
})
