/*
 * Checks the map and its search against a fake map widget and a fake ApiUtils. The tests call the
 * real search, which ends by drawing on the map, and then read what the fakes were handed. Module
 * variables outlive a single test, so each test starts by resetting the shared record and closing
 * the map.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { MapPin } from '#core/globals/map.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { state } from '../state.ts'
import { findmeInviteToPlay, sendFindmeGameInvite } from './actions.ts'
import { initFindmeMap, performFindmeSearch } from './findme.ts'
import { closeFindmeMap } from './map.ts'
import { findme, resetFindme } from './state.ts'

const get = vi.fn()
const toasts: unknown[][] = []
/**
 * What the fake map was given last. The fits pile up across tests, so a test reads the newest one.
 */
const shown = { people: [] as readonly MapPin[], fits: [] as unknown[] }

beforeEach(() => {
  resetFindme()
  toasts.length = 0
  // initFindmeMap gives up without this element, and builds a new map when the element is another
  // one than before.
  document.body.innerHTML = '<div id="findme-map"></div>'
  vi.stubGlobal('ApiUtils', { get })
  vi.stubGlobal('ToastUtils', { show: (...toast: unknown[]) => toasts.push(toast) })
  vi.stubGlobal('L', {})
  vi.spyOn(console, 'warn').mockReturnValue()
  const nothing = () => {}
  vi.stubGlobal('MapWidget', {
    create: (place: HTMLElement) => ({
      place,
      showPeople(pins: MapPin[]) {
        shown.people = pins
      },
      fit: (places: unknown) => shown.fits.push(places),
      ...Object.fromEntries(
        ['showOwn', 'moveTo', 'addButton', 'measure', 'closePopup', 'remove'].map(name => [name, nothing]),
      ),
    }),
  })
  // The sheet never loads here.
  document.head.innerHTML = '<link href="/css/map.css">'
  // resetFindme doesn't reach the map and the list of drawn people that map.ts keeps for itself.
  closeFindmeMap()
})

it('people stand where they are, and what they wrote stays text', async () => {
  state.currentUser = { latitude: 40, longitude: -74 } as OwnProfile
  const rows = [
    { profile_secure_id: 'a', nick_name: '<img src=x>, 30', lat: 41, lng: -73, statuses: ["'); alert(1)//"] },
    { profile_secure_id: 'b', nick_name: 'Nowhere', lat: 0, lng: -73 },
  ]
  // One answer for every request.
  get.mockResolvedValue({ users: rows })
  // With the map already there, the search below redraws it at once instead of leaving that to the
  // delayed refresh.
  await initFindmeMap()
  await performFindmeSearch()
  // The nickname loses its ", 30" and gets the online state instead. The second person, at
  // latitude 0, gets no pin.
  expect(shown.people.map(({ name }) => name)).toEqual(['<img src=x>, offline'])
  // The pins' places come first, the person's own place last.
  expect(shown.fits.at(-1)).toEqual([
    [41, -73],
    [40, -74],
  ])
  const popup = shown.people[0]!.popup!()
  expect(popup.querySelector('img, [onclick]')).toBeNull()
  expect(popup.textContent).toContain("'); alert(1)//")
})

it('the first search goes by the interests that the person has', async () => {
  tellSessionEnded()
  // Interests are asked for before people, so the last call is the search itself.
  get.mockImplementation(async path => (path.endsWith('/my-statuses') ? { statuses: ['Chess'] } : {}))
  await performFindmeSearch()
  expect(get.mock.lastCall![0]).toContain('statuses=Chess')
})

it('the newest search counts; a refusal for want of a place says so and keeps the people', async () => {
  let answer = (_: unknown) => {}
  // Once-answers go out in the order of the calls: this one stays open until the newer search is
  // done.
  get.mockReturnValueOnce(
    new Promise(done => {
      answer = done
    }),
  )
  const old = performFindmeSearch()
  get.mockResolvedValueOnce({ users: [{ profile_secure_id: 'new' }] })
  await performFindmeSearch()
  // The older search finds that the counter has moved on and drops its empty list.
  answer({ users: [] })
  await old
  get.mockRejectedValueOnce({ detail: 'location_required: no' })
  await performFindmeSearch()
  // An error that isn't about the place only reaches the console: there is one toast in the end,
  // not two.
  get.mockRejectedValueOnce(new Error('down'))
  await performFindmeSearch()
  expect(findme.findmeUsers).toEqual([{ profile_secure_id: 'new' }])
  expect(findme.findmeSearchLoading).toBe(false)
  expect(toasts).toEqual([
    ['Enable location or set your city on your profile before searching FindMe.', 'warning'],
  ])
})

// Each row has the reply, the toast's text, and whether the list and the details stay open. A
// number is thrown as a status.
it.each([
  ['its own words', { message: 'On its way' }, 'On its way', false],
  ['too long a text', { message: 'x'.repeat(150) }, 'Invitation sent!', false],
  ['a refusal without a text', 409, 'Invite failed', true],
])('an invitation to a game: %s', async (_, reply, told, staysOpen) => {
  get.mockResolvedValue({ invites: [] })
  const post = vi.fn(async () => {
    if (typeof reply === 'number') throw { status: reply }
    return reply
  })
  vi.stubGlobal('ApiUtils', { get, post })
  const user = { profile_secure_id: 'a' }
  // The same object goes into both fields, since the details close only if they show the very
  // person who was invited.
  findme.findmeModalUser = user
  findmeInviteToPlay({ profile_secure_id: '' })
  expect(findme.findmeInvitePickerUser).toBeNull()
  findmeInviteToPlay(user)
  // The first call marks itself busy before it waits, so the second one returns without a request.
  await Promise.all([sendFindmeGameInvite('lines'), sendFindmeGameInvite('racer')])
  expect(post).toHaveBeenCalledOnce()
  expect(toasts[0]![0]).toBe(told)
  expect([!!findme.findmeInvitePickerUser, !!findme.findmeModalUser]).toEqual([staysOpen, staysOpen])
  expect(findme.findmeInvitePickerBusy).toBe(false)
})
