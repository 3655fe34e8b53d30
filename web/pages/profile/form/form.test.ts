import { beforeEach, expect, test, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { resetState, state } from '../state.ts'
import { heightDisplay, isEdited, populateProfileForm, profileCompletionPercentage } from './form.ts'
import { heightOptions } from './height.ts'
import { addInterest, loadInterests, removeInterest } from './interests.ts'
import { saveProfile } from './save.ts'

const me = { nick_name: 'Ana', age: 29, bio: 'Hi', want_kids: false, height: 183, weight: 60 } as OwnProfile
const lists = { interests: ['Art'], hobbies: [], music_genres: [], movie_genres: [], sports: [] }
const json = (body: unknown, status = 200) => new Response(JSON.stringify(body), { status })
const toasts: string[] = []
/** Answers by method and last part but one of the address. */
let answers: Record<string, () => Response | Promise<Response>>
const sent: [string, unknown][] = []

beforeEach(() => {
  resetState()
  tellSessionEnded()
  toasts.length = sent.length = 0
  answers = { 'GET interests': () => json({ id: 1, user_id: 1, ...lists }) }
  vi.stubGlobal('fetch', async (address: string, { method = 'GET', body }: RequestInit = {}) => {
    const name = `${method} ${address.split('/').at(-2)}`
    if (body) sent.push([name, JSON.parse(body as string)])
    return (answers[name] ?? (() => json({})))()
  })
  vi.stubGlobal('ApiUtils', {
    async get(address: string) {
      const reply = await fetch(address)
      if (!reply.ok) throw new Error('Refused')
      return reply.json()
    },
  })
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
  populateProfileForm(me)
})

test('heights are chosen in feet and kept in centimetres', () => {
  expect([heightOptions.length, heightOptions[0]!.cm, heightOptions.at(-1)!.label]).toEqual([
    48,
    122,
    '7\'11" (241 cm)',
  ])
  expect(heightDisplay.value).toBe('6\'0"')
  const stored = ['6\'3"', '8\'2"', 'tall', ''].map(text => {
    heightDisplay.value = text
    return state.profileForm.Height
  })
  expect(stored).toEqual([191, 249, 249, null])
  state.profileForm.Height = 0
  expect(heightDisplay.value).toBe('')
})

test('a field counts as filled with any value but an empty one', () => {
  expect(profileCompletionPercentage.value).toBe(33)
  Object.assign(state.profileForm, { Age: 0, Gender: 'Female', LookingFor: 'Serious' })
  expect(profileCompletionPercentage.value).toBe(56)
})

test('what was edited is sent, emptied fields as null, and what is typed meanwhile stays unsaved', async () => {
  await loadInterests()
  Object.assign(state.profileForm, { Bio: '', Weight: Number.NaN })
  let answer = (_: Response) => {}
  answers['PUT profile'] = () => new Promise(resolve => (answer = resolve))
  const saving = saveProfile()
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  state.profileForm.Career = 'Pilot'
  answer(json({}))
  await saving
  // The rest may have changed on another device.
  expect(sent).toEqual([['PUT profile', { bio: null, weight: null }]])
  expect([toasts, state.profileSaving, isEdited.value]).toEqual([
    ['Profile updated successfully!'],
    false,
    true,
  ])
  // Nor does a profile that arrives late take it away.
  populateProfileForm({ ...me, career: 'Architect' })
  expect([state.profileForm.Career, state.snapshot.Career]).toEqual(['Pilot', 'Architect'])
})

test('lists that could not be read are read again and never sent empty', async () => {
  answers['GET interests'] = () => json({}, 500)
  await loadInterests()
  await saveProfile()
  expect(sent.map(([name]) => name)).toEqual(['PUT profile'])
  answers['GET interests'] = () => json(lists)
  await saveProfile()
  expect(sent.map(([name]) => name)).toEqual(['PUT profile', 'PUT profile'])
  removeInterest('interests', 'Art')
  await saveProfile()
  // Another device may have changed the others.
  expect(sent.at(-1)).toEqual(['PUT interests', { interests: [] }])
})

test.each([
  ['PUT profile', { detail: [{ msg: 'Too young.' }, { msg: 'Too tall.' }] }, 'Too young. Too tall.'],
  ['PUT profile', { detail: [{ msg: 'x '.repeat(60) }] }, 'Failed to save profile'],
  ['PUT interests', { detail: [{ msg: 'No.' }] }, 'Failed to save interests'],
  ['PUT interests', { detail: '' }, 'Failed to save interests'],
])('%s refused with %j', async (name, body, told) => {
  await loadInterests()
  state.profileForm.Bio = 'Longer'
  removeInterest('interests', 'Art')
  answers[name] = () => json(body, 422)
  await saveProfile()
  expect([toasts, state.profileError, state.snapshot.Bio, isEdited.value]).toEqual([[told], told, 'Hi', true])
})

test('a session that is over leads to the sign-in without a word', async () => {
  const toSignIn = vi.fn()
  Object.assign(window.ApiUtils!, { _handleAuthFailure: toSignIn })
  answers['GET profile'] = () => json({}, 401)
  answers['PUT profile'] = () => json({}, 401)
  await saveProfile()
  expect([toSignIn.mock.calls.length, toasts, sent.length]).toEqual([1, [], 1])
})

test.each([
  [{ bio: 'Longer' }, 'Profile updated successfully!'],
  [{ bio: 'Hi' }, 'Network error. Please try again.'],
  [undefined, 'No answer yet, so it may have gone through. Check before you try again.'],
])('an answer got lost, and the profile reads %j', async (now, told) => {
  await loadInterests()
  state.profileForm.Bio = 'Longer'
  answers['PUT profile'] = () => Promise.reject(new TypeError('Failed to fetch'))
  answers['GET profile'] = () => json(now ?? {}, now ? 200 : 500)
  await saveProfile()
  expect([toasts, isEdited.value]).toEqual([[told], now?.bio !== 'Longer'])
})

test('an interest is there once', async () => {
  await loadInterests()
  for (const word of ['Wine', '  Wine ', ' ', 'wine']) {
    state.newInterest = word
    addInterest('interests')
  }
  expect(state.userInterests.interests).toEqual(['Art', 'Wine', 'wine'])
  removeInterest('interests', 'Wine')
  removeInterest('sports', 'Judo')
  expect(state.userInterests.interests).toEqual(['Art', 'wine'])
})
