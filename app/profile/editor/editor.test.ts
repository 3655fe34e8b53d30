/*
 * Tests the profile editor from the stored record to the form and back, with the backend and
 * toasts replaced by mocks. `begin` puts a profile into the shared `useProfile` state and creates
 * an editor on it; the tests then open, edit and save. They look at three places: what was sent,
 * what the form still holds and what the shared profile says afterwards.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { UNCLEAR } from '#core/errors/unclear.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { choicesWith } from '#core/profile/choices.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { useProfile } from '../../session/useProfile.ts'
import { changesOf, formOf } from './form.ts'
import { useProfileEditor } from './useProfileEditor.ts'

/**
 * `want_kids` is false and `height` is 0 on purpose: false is an answer and has to survive, while
 * 0 stands for no height.
 */
const me = {
  nick_name: 'Ana',
  age: 29,
  gender: 'Female',
  bio: 'Hi',
  want_kids: false,
  height: 0,
} as OwnProfile
const get = vi.fn()
const put = vi.fn()
const toasts: string[] = []
/** What was sent, by the last part of its address. */
const sent = () => put.mock.calls.map(([path, body]) => [path.split('/').at(-2), body])

/**
 * The profile must be loaded before the editor is made. The effect scope stands in for a
 * component, so the editor's effects have an owner.
 */
async function begin(profile: OwnProfile | null) {
  vi.stubGlobal('ProfileCache', { getProfile: async () => profile, clearCache() {} })
  await useProfile().loadProfile(true)
  return effectScope().run(() => useProfileEditor({ address: ref('/profile') as never }))!
}
beforeEach(() => {
  // The modules live on between tests, so the end of the session is announced before each one.
  tellSessionEnded()
  toasts.length = 0
  get.mockReset().mockResolvedValue({ interests: ['Art'] })
  put.mockReset().mockResolvedValue({})
  vi.stubGlobal('ApiUtils', { get, put })
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
})

test('what is emptied is cleared, but for name, age and gender', () => {
  const form = formOf(me)
  expect(form).toMatchObject({ age: '29', want_kids: 'false', height: '', career: '' })
  expect(changesOf(form)).toMatchObject({
    nick_name: 'Ana',
    age: 29,
    want_kids: false,
    height: null,
    career: null,
  })
  // The editor has 18 fields. Name, age and gender are left out when empty, which leaves 15; an
  // emptied bio is sent as empty text, an emptied choice as null.
  const emptied = changesOf({ ...form, nick_name: '', age: '', gender: '', bio: '', want_kids: '' })
  expect(Object.keys(emptied)).toHaveLength(15)
  expect(emptied).toMatchObject({ bio: '', want_kids: null })
  // Turning the form into changes neither enforces the age range nor trims text.
  expect(changesOf({ ...form, age: '17', career: ' Pilot ' })).toMatchObject({ age: 17, career: ' Pilot ' })
})

test('a choice that was made elsewhere stays one', () => {
  const choices = [{ value: 'Casual', label: 'Casual' }]
  const values = (stored: string) => choicesWith(choices, stored).map(({ value }) => value)
  expect(values('Casual')).toEqual(['', 'Casual'])
  // A stored value that is missing from the choices is added at the end, so it isn't lost by
  // opening the editor.
  expect(values('Short-term fun')).toEqual(['', 'Casual', 'Short-term fun'])
})

test('without a profile there is no editor: saving it would empty everything', async () => {
  const editor = await begin(null)
  await editor.open()
  expect(editor.isOpen.value).toBe(false)
})

test('a second tap does not replace what is being edited', async () => {
  const editor = await begin(me)
  // Two calls at once share one request, and a third on an open editor leaves the added Wine
  // alone.
  await Promise.all([editor.open(), editor.open()])
  editor.interests.value = ['Art', 'Wine']
  await editor.open()
  expect([get.mock.calls.length, editor.interests.value]).toEqual([1, ['Art', 'Wine']])
})

test('a list that is stuck on its way holds nobody up who has one in the profile', async () => {
  const editor = await begin({ ...me, interests: ['Wine'] })
  // Has to come before `open`, so that its waiting time runs on the fake clock.
  vi.useFakeTimers()
  // Never settles, so only the time limit can let the editor open.
  get.mockReturnValue(new Promise(() => {}))
  const opening = editor.open()
  await vi.advanceTimersByTimeAsync(2000)
  await opening
  vi.useRealTimers()
  expect([editor.isOpen.value, editor.interests.value]).toEqual([true, ['Wine']])
})

test.each([
  [['Art'], ['Yoga'], ['Art', 'Yoga']],
  // Another device may have changed them since.
  [['Art'], [], undefined],
  [undefined, ['Yoga'], ['Yoga']],
])('interests are sent when somebody has touched them: %j and %j', async (known, added, list) => {
  // With the list unreadable and none in the profile, the editor starts from nothing and still
  // sends what was added.
  if (known) get.mockResolvedValue({ interests: known })
  else get.mockRejectedValue(new Error('offline'))
  const editor = await begin(me)
  await editor.open()
  editor.interests.value = [...editor.interests.value, ...added]
  await editor.save()
  // `sent` names a request by the last part but one of its path: `/api/profile/interests/me`
  // becomes `interests`. An undefined list means that no such request went out.
  expect(sent().find(([address]) => address === 'interests')?.[1]).toEqual(list && { interests: list })
  expect([editor.isOpen.value, toasts]).toEqual([false, ['Profile updated']])
  // Untouched interests aren't copied into the shared profile either, which had none to begin
  // with.
  expect(useProfile().profile.value?.interests).toEqual(list)
})

test('what could not be saved stays in the form', async () => {
  const editor = await begin(me)
  await editor.open()
  editor.form.value.bio = 'A long story'
  // Rejects one request only; later ones succeed again unless told otherwise.
  put.mockRejectedValueOnce(new Error('x'))
  await editor.save()
  expect([editor.isOpen.value, editor.isSaving.value, editor.form.value.bio]).toEqual([
    true,
    false,
    'A long story',
  ])
  // The shared profile changes after a successful save, not before.
  expect(useProfile().profile.value?.bio).toBe('Hi')
  // It may still be saved.
  put.mockRejectedValueOnce({ isTimeout: true })
  // A timeout leaves open whether the change arrived, so the text differs from that of a plain
  // failure.
  await editor.save()
  expect(toasts).toEqual(['Could not save changes. Please try again.', UNCLEAR])
})
