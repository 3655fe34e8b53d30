/*
 * Checks the completeness score by itself and then the whole onboarding page, driven through its
 * buttons and fields. The backend, the profile cache, the navigation and the notices are replaced
 * by spies on window, so the tests compare what was sent and shown. Each test gets a fresh
 * profile, an empty localStorage and a fixed clock; helpers open the page, press buttons by their
 * text and choose files.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { blankAnswers, completenessLevel, completenessScore } from './answers.ts'
import OnboardingPage from './OnboardingPage.vue'

/**
 * vi.mock is moved above the imports, so the spy that its factory uses has to be hoisted too.
 */
const resize = vi.hoisted(() => vi.fn())
vi.mock('#ui/images.ts', () => ({
  readFileAsDataUrl: async ({ name }: File) => `data:${name}`,
  resizeImageToJpeg: resize,
  // The prefix shows in the uploaded name that the file went through pictureOnly.
  pictureOnly: async ({ name }: File) => new File([], `bare ${name}`),
}))

// The rows sit at the limits: " A " is one letter once trimmed and earns nothing, so gender and
// wish give 10 + 10 = 20. A bio of 19 characters adds nothing to 40 + 20 = 60, while one of 20
// brings the full 100.
test.each([
  [{}, false, 0, 'Seed'],
  [{ nickname: ' A ', gender: 'Man', lookingFor: 'Friendship' }, false, 20, 'Seed'],
  [{ nickname: 'Al', gender: 'Man' }, false, 30, 'Sprout'],
  [{ nickname: 'Al', bio: 'x'.repeat(19) }, true, 60, 'Elite'],
  [{ nickname: 'Al', bio: 'x'.repeat(20), gender: 'Man', lookingFor: 'Friendship' }, true, 100, 'Elite'],
])('%j with a photo: %s is worth %i, %s', (given, hasPhoto, score, label) => {
  expect(completenessScore({ ...blankAnswers(), ...given }, hasPhoto)).toBe(score)
  expect(completenessLevel(score).label).toBe(label)
})

const put = vi.fn()
const upload = vi.fn()
const show = vi.fn()
const replaceTo = vi.fn()
let profile: Record<string, unknown> | null
let page: ReturnType<typeof mount>

async function open() {
  page = mount(OnboardingPage, { attachTo: document.body, global: { stubs: { transition: true } } })
  await flushPromises()
}
async function press(name: string) {
  // Searches the whole document, which works because open attaches the page to the body.
  const all = [...document.querySelectorAll('button')]
  all.find(button => button.textContent?.trim() === name)!.click()
  await flushPromises()
}
async function choose(name: string, size: number, type = 'image/png') {
  // The size of a File follows from its content and is read-only; defining it over the top gives a
  // large file without the bytes.
  const file = Object.defineProperty(new File([], name, { type }), 'size', { value: size })
  const input = page.find<HTMLInputElement>('input[type=file]')
  // Scripts cannot fill a file input with a plain array, so the property is replaced. It is
  // configurable because a test chooses several files on the same input.
  Object.defineProperty(input.element, 'files', { value: [file], configurable: true })
  await input.trigger('change')
  await flushPromises()
  return file
}
/**
 * Both spies get the address first and what is sent second.
 */
const sentPhotos = () => upload.mock.calls.map(([, form]) => form.get('photo').name)
const bodies = () => put.mock.calls.map(([, body]) => body)
const nickname = () => page.find('input[name=nickname]')

beforeEach(() => {
  // The ages below depend on this date: a birthday on 7 April 1990 makes 37, and one on 2 June
  // 2009 is a day short of 18.
  vi.useFakeTimers({ now: new Date('2027-06-01T12:00') })
  localStorage.clear()
  for (const spy of [put, upload, show, replaceTo, resize]) spy.mockReset()
  put.mockResolvedValue({})
  upload.mockResolvedValue({})
  profile = { nick_name: 'Nina', gender: 'Female', primary_photo_url: '/photos/1' }
  const get = async () => ({ photos: [] })
  // friendlyError returns the fallback text, so the notices compared below are the page's own
  // words.
  vi.stubGlobal('ApiUtils', { get, put, upload, friendlyError: (_: unknown, otherwise: string) => otherwise })
  vi.stubGlobal('ProfileCache', { ensureAuthenticated: async () => profile, clearCache() {} })
  vi.stubGlobal('NavigationUtils', { replaceTo })
  vi.stubGlobal('ToastUtils', { show })
})
afterEach(() => {
  page?.unmount()
  vi.useRealTimers()
})

test('a photo goes up once, and after a failure again', async () => {
  await open()
  await choose('a.txt', 10, 'text/plain')
  expect(show.mock.lastCall?.[0]).toBe('Please select an image file')
  // Exactly 1 MiB is left as it is; one byte more, further down, goes to resize.
  await choose('exact.png', 1024 * 1024)
  expect(resize).not.toHaveBeenCalled()
  // The small one comes later, though the large one takes longer.
  let finish = (_: unknown) => {}
  resize.mockReturnValue(new Promise(resolve => (finish = resolve)))
  await choose('large.png', 1024 * 1024 + 1)
  // While the large photo is being made smaller, nobody can go on.
  expect(page.findAll('button').find(button => button.text() === 'Continue')!.element.disabled).toBe(true)
  await choose('small.png', 10)
  // The large photo is ready only now, after the small one was chosen, and must not replace it.
  finish({ file: new File([], 'large.jpg') })
  await flushPromises()

  upload.mockRejectedValueOnce(new Error('lost'))
  await press('Continue')
  expect(show.mock.lastCall?.slice(0, 2)).toEqual(['Photo upload failed', 'error'])
  await press('Continue')
  await press('Back')
  await press('Continue')
  // Two uploads for three presses of Continue: the first failed, the second arrived, and the third
  // after Back had nothing new to send.
  expect(sentPhotos()).toEqual(['bare small.png', 'bare small.png'])
})

test('a photo whose answer got lost is sent again only when it has not arrived', async () => {
  const get = vi.fn(async () => ({ photos: [] as object[] }))
  Object.assign(window.ApiUtils!, { get })
  await open()
  for (const { there, sent } of [
    { there: [{}], sent: 2 },
    { there: [{}, {}], sent: 1 },
  ]) {
    // The reset also clears the count, so each round counts its own uploads. The first try fails
    // as a lost connection does.
    upload.mockReset().mockRejectedValueOnce(new TypeError('Failed to fetch')).mockResolvedValue({})
    // One photo is there at first. If the later answer still has one, the upload did not arrive
    // and is sent again; if it has two, it did, and one call is enough.
    get.mockResolvedValueOnce({ photos: [{}] }).mockResolvedValue({ photos: there })
    await choose('new.png', 10)
    await press('Continue')
    await press('Continue')
    expect(upload).toHaveBeenCalledTimes(sent)
    await press('Back')
  }
})

test('what was changed and changed back is saved both times', async () => {
  await open()
  // One letter after trimming, so it is refused.
  await nickname().setValue(' N ')
  await press('Continue')
  expect(show.mock.lastCall?.[0]).toBe('Please enter a nickname (at least 2 characters)')
  // The profile starts as Nina. Nika differs from it, Nina then differs from the saved Nika, and
  // the second Nina differs from nothing: three rounds, two saves.
  for (const name of ['Nika', 'Nina', 'Nina']) {
    await nickname().setValue(name)
    await press('Continue')
    await press('Back')
  }
  expect(bodies()).toEqual([{ nick_name: 'Nika' }, { nick_name: 'Nina' }])
})

test('whoever corrects themselves while it is saved stays, and the correction is saved', async () => {
  let answer = () => {}
  // The first save stays open until the test calls answer, which leaves time to type a correction.
  put.mockReturnValueOnce(
    new Promise<void>(resolve => {
      answer = resolve
    }),
  )
  await open()
  await nickname().setValue('Nima')
  await press('Continue')
  await nickname().setValue('Nina B.')
  answer()
  await flushPromises()
  // The field is still there, so the finished save of the old name did not move the page on.
  expect(nickname().exists()).toBe(true)
  await press('Continue')
  expect(bodies()).toEqual([{ nick_name: 'Nima' }, { nick_name: 'Nina B.' }])
  expect(nickname().exists()).toBe(false)
})

test('nobody gets through without an age; the one from the registration is enough', async () => {
  localStorage.setItem('reg_birthday', '2009-06-02')
  await open()
  // Skipping needs no answers; the age is asked for only at the last button.
  for (const name of ['Skip', 'Skip', 'Skip', 'I understand']) await press(name)
  expect(show.mock.lastCall?.[0]).toBe("Please confirm your date of birth — it's required to use the app.")
  expect(put).not.toHaveBeenCalled()
  // That one would be 17: it can be corrected.
  expect(page.find('[aria-label=Year]').exists()).toBe(true)
  // The birthday is changed in storage, so the page has to be opened anew to read it.
  page.unmount()

  localStorage.setItem('reg_birthday', '1990-04-07')
  localStorage.setItem('onboarding_needed', '1')
  await open()
  for (const name of ['Skip', 'Skip', 'Skip']) await press(name)
  // The last word may get lost: this browser remembers it.
  vi.spyOn(console, 'warn').mockReturnValue()
  // The age is saved, but the request that marks the onboarding as completed fails.
  put.mockResolvedValueOnce({}).mockRejectedValueOnce(new Error('lost'))
  await press('I understand')
  expect(bodies()).toEqual([{ age: 37 }, { onboarding_completed: true }])
  // The whole storage is compared: the birthday and the mark that onboarding is needed are gone,
  // and only the completion is left.
  expect({ ...localStorage }).toEqual({ onboarding_completed: '1' })
  // The way home is checked after this time has passed on the fake clock.
  await vi.advanceTimersByTimeAsync(1500)
  expect(replaceTo).toHaveBeenCalledExactlyOnceWith('home')
})

test('the second and third step send what was chosen, in the words of the service', async () => {
  localStorage.setItem('reg_birthday', '1990-04-07')
  await open()
  await press('Skip')
  await press('Friendship')
  await press('Continue')
  await press('Everyone')
  await press('Continue')
  // Nobody chose a gender here: Female comes from the profile and goes back in the service's word.
  // The age range and distance are the blank answers' defaults.
  expect(bodies()).toEqual([
    { age: 37, gender: 'Female', looking_for: 'Friendship' },
    { preferred_gender: 'Everyone', min_age: 18, max_age: 45, max_distance: 50 },
  ])
  // Without a network nobody could leave this page, and the age is known already.
  window.ApiUtils!._isOffline = true
  await press('I understand')
  // Still the two calls from the steps before: offline, the last button sends nothing.
  expect(put).toHaveBeenCalledTimes(2)
  window.ApiUtils!._isOffline = false
  await press('I understand')
  // Only the completion is left to send, as the age went out with the second step.
  expect(bodies().slice(2)).toEqual([{ onboarding_completed: true }])
})

test('somebody who is through sees no step', async () => {
  // The profile alone says so here, as localStorage is empty.
  profile = { onboarding_completed: true }
  await open()
  expect(replaceTo).toHaveBeenCalledExactlyOnceWith('home')
  expect(nickname().exists()).toBe(false)
})
