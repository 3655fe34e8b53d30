/*
 * Mounts the onboarding screen, works it through its buttons and inputs, and checks what is sent,
 * which toasts appear and where the router goes. Requests, toasts and the profile are global
 * stubs, and the network is a switch that each test may turn. Storage, session and mocks are set
 * back before each test, because they outlive a single mount.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import OnboardingView from './OnboardingView.vue'

const router = vi.hoisted(() => ({ replace: vi.fn(), push: vi.fn() }))
vi.mock('vue-router', async original => ({ ...(await original<object>()), useRouter: () => router }))

// There are no pictures without a browser.
vi.mock('#ui/images.ts', async load => ({
  ...(await load<object>()),
  resizeImageToJpeg: async (file: File) => ({ file, dataUrl: 'data:' }),
  pictureOnly: async (file: File) => file,
}))

const [put, upload] = [vi.fn(), vi.fn()]
const toasts: string[] = []
/**
 * Has a nickname and a photo already, so the first step lacks nothing unless a test takes the
 * photo away.
 */
const profile = { nick_name: 'Lea', primary_photo_url: '/photos/lea.svg', onboarding_completed: false }
const ProfileCache = { ensureAuthenticated: vi.fn(), getProfile: async () => profile, clearCache() {} }

/** As the browser tells it. */
function haveNetwork(online: boolean) {
  // The flag and the event change together, so code that asks navigator.onLine and code that
  // listens for the event learn the same.
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(online)
  window.dispatchEvent(new Event(online ? 'online' : 'offline'))
}

beforeEach(() => {
  localStorage.clear()
  tellSessionEnded()
  router.replace.mockReset()
  put.mockReset().mockResolvedValue({})
  toasts.length = 0
  ProfileCache.ensureAuthenticated.mockReset().mockResolvedValue(profile)
  vi.stubGlobal('ProfileCache', ProfileCache)
  // Looks at the network on each call. Offline it rejects without touching put, so put's calls
  // hold just the requests that got out.
  const putNow = (...request: unknown[]) =>
    navigator.onLine ? put(...request) : Promise.reject(new Error('offline'))
  vi.stubGlobal('ApiUtils', { put: putNow, upload, get: async () => ({}), setOffline() {} })
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
})
// A test that stopped while offline would otherwise leave the next one without a network.
afterEach(() => haveNetwork(true))

async function open() {
  const screen = mount(OnboardingView)
  await flushPromises()
  const press = async (name: string) => {
    // Compares only the start of the text, as a button may hold more than its name. If none fits,
    // the test fails here with a TypeError.
    await screen
      .findAll('button')
      .find(button => button.text().startsWith(name))!
      .trigger('click')
    await flushPromises()
  }
  return { screen, press }
}

it('sends those on who are known to be done, without showing them a form first', async () => {
  // Replaced by the promise's own resolve below, which keeps the profile on its way until the test
  // answers.
  let answer = (_: unknown) => {}
  ProfileCache.ensureAuthenticated.mockReturnValue(
    new Promise(resolve => {
      answer = resolve
    }),
  )
  const { screen } = await open()
  expect(screen.find('input').exists()).toBe(false)
  answer({ ...profile, onboarding_completed: true })
  await flushPromises()
  expect(screen.find('input').exists()).toBe(false)
  expect(router.replace).toHaveBeenCalledExactlyOnceWith('/explorer')
})

it('takes up, once there is a network, what it could not read without one', async () => {
  haveNetwork(false)
  localStorage.setItem('reg_birthday', '1994-05-17')
  // Stands for a profile that could not be read.
  ProfileCache.ensureAuthenticated.mockResolvedValue(null)
  const { screen, press } = await open()
  await press('Skip for now')
  expect(screen.text()).toContain('From registration')
  expect(toasts).toEqual(['Please confirm your date of birth — it’s required to use the app.'])

  haveNetwork(true)
  await flushPromises()
  await press('Skip for now')
  // The age has to go out before the completion, in a request of its own. Its number depends on
  // the day the test runs, so any number will do.
  expect(put.mock.calls).toEqual([
    ['/api/profile/me', { age: expect.any(Number) }, { now: true }],
    ['/api/profile/me', { onboarding_completed: true }, { now: true }],
  ])
  expect(router.replace).toHaveBeenCalledExactlyOnceWith('/safety-primer')
})

it('keeps nobody waiting for the network, and loses nothing that was typed', async () => {
  const { screen, press } = await open()
  await screen.get('input[name=nickname]').setValue('Lea S.')
  haveNetwork(false)
  await press('Continue')
  expect(toasts).toEqual(['Failed to save profile'])
  expect(put).not.toHaveBeenCalled()

  haveNetwork(true)
  await press('Continue')
  // The profile says 'Lea', so 'Lea S.' shows that the typed name outlived the failed attempt.
  expect(put).toHaveBeenCalledExactlyOnceWith('/api/profile/me', { nick_name: 'Lea S.' }, { now: true })
  expect(screen.text()).toContain('About You')
})

it.each(['Continue', 'Skip for now'])('says nothing of its own when the session ends: %s', async name => {
  // Gives 'Skip for now' an age to save, so that both buttons lead to a request.
  localStorage.setItem('reg_birthday', '1994-05-17')
  put.mockImplementation(async () => {
    tellSessionEnded()
    throw new Error('Authentication required')
  })
  const { press } = await open()
  await press(name)
  // One call means that nothing more is sent after the failure, not even the completion.
  expect(put).toHaveBeenCalledTimes(1)
  expect(toasts).toEqual([])
})

it('goes on only once the photo has arrived', async () => {
  ProfileCache.ensureAuthenticated.mockResolvedValue({ ...profile, primary_photo_url: undefined })
  let fail = () => {}
  upload.mockReturnValue(new Promise((_, reject) => (fail = () => reject(new Error('Too large')))))
  const { screen, press } = await open()
  const files = screen.get<HTMLInputElement>('input[type=file]')
  const photo = new File(['x'], 'me.png', { type: 'image/png' })
  // A script can't fill a file input with a plain array, so the property is laid over the
  // element's own.
  Object.defineProperty(files.element, 'files', { value: [photo] })
  await files.trigger('change')
  await vi.waitFor(() => expect(upload).toHaveBeenCalled())
  // Pressed while the upload is still open. When that fails, the first step stays, only the
  // upload's toast appears and nothing is saved.
  await press('Continue')
  fail()
  await flushPromises()
  expect(screen.text()).toContain('Set up your profile')
  expect(toasts).toEqual(['Failed to upload photo'])
  expect(put).not.toHaveBeenCalled()
})

// ensureAuthenticated keeps answering without a photo and only getProfile has one, so 'Change
// photo' shows that the profile was read again once the network returned.
it('finds the photo whose answer got lost with the network', async () => {
  ProfileCache.ensureAuthenticated.mockResolvedValue({ ...profile, primary_photo_url: undefined })
  const { screen } = await open()
  expect(screen.text()).toContain('Add photo')
  haveNetwork(false)
  haveNetwork(true)
  await flushPromises()
  expect(screen.text()).toContain('Change photo')
})
