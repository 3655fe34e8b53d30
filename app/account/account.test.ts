/*
 * Runs the account's flows against fakes and checks which requests leave, and in what order. The
 * fakes made by `note` write to one shared list, `done`, which is emptied before each test, so an
 * expected array is the exact sequence of calls. The modules under test are imported dynamically,
 * once the list and the fakes exist.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, test, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'

const done: string[] = []
/**
 * The push happens before anything is awaited, so the list keeps the order of the calls, even of
 * those that nobody waits for. Falsy arguments are left out: `note('put')('/a', null)` logs `put
 * "/a"`.
 */
const note =
  (what: string) =>
  async (...rest: unknown[]) =>
    void done.push([what, ...rest.filter(Boolean).map(each => JSON.stringify(each))].join(' '))
vi.mock('../push/usePushNotifications.ts', () => ({
  usePushNotifications: () => ({ unregister: note('unregister'), register: note('register') }),
}))
vi.mock('../push/useVoipPush.ts', () => ({ useVoipPush: () => ({ init: note('voip') }) }))
vi.mock('../session/useAuth.ts', () => ({ useAuth: () => ({ logout: note('logout') }) }))

const { maskedPhone } = await import('#core/text/masked-phone.ts')
const { leaveEverywhere } = await import('./leave-everywhere.ts')
const { useLastWord } = await import('./useLastWord.ts')

const show = vi.fn()
beforeEach(() => {
  done.length = 0
  vi.stubGlobal('ToastUtils', { show: show.mockReset() })
  vi.stubGlobal('ApiUtils', { put: note('put'), setOffline() {} })
})

it.each([
  ['+1-5551234567', '•••• 4567'],
  ['12', '•••• 12'],
  ['+-', ''],
  [null, ''],
])('shows the number %s as "%s"', (phone, shown) => {
  expect(maskedPhone(phone)).toBe(shown)
})

test('the phone’s tokens go before the sessions, and come back if those stay', async () => {
  const isLeaving = () => `leaving: ${window.ApiUtils!._isLeaving}`
  await leaveEverywhere(
    async () => void done.push('send', isLeaving()),
    () => void done.push('tell', isLeaving()),
  )
  // `logout` stands before `tell` because signing out is begun first and awaited only after
  // `done()` has run. Both callbacks still see the flag, which is cleared at the very end.
  expect(done).toEqual(['unregister', 'send', 'leaving: true', 'logout', 'tell', 'leaving: true'])
  done.length = 0
  const refused = leaveEverywhere(
    () => Promise.reject(new Error('no')),
    () => void done.push('tell'),
  )
  await expect(refused).rejects.toThrow('no')
  // The refusal skips `logout` and `tell`. The tokens' return isn't awaited, but the fakes log at
  // once, so both entries are there when the promise rejects.
  expect([done, isLeaving()]).toEqual([['unregister', 'register', 'voip'], 'leaving: false'])
})

test.each([
  [true, []],
  [false, ['send']],
])('without a network, what is called off (%s) is never sent', async (isCalledOff, sent) => {
  const { useNetwork } = await import('../native/network.ts')
  const line = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  window.dispatchEvent(new Event('offline'))
  // Makes sure that the app has noticed the lost network. Otherwise `run` would send at once, and
  // there would be nothing left to call off.
  expect(useNetwork().online.value).toBe(false)
  const open = ref(true)
  const { run, isWaiting } = effectScope().run(() => useLastWord(open))!
  // Not awaited here: it stays pending until the network returns or `open` turns false.
  const running = run(note('send'), () => 'failed')
  expect(isWaiting.value).toBe(true)
  open.value = !isCalledOff
  // The watcher on `open` runs with the next tick. Without this pause the network could return
  // before the abort, and the request would be sent after all.
  await nextTick()
  line.mockReturnValue(true)
  window.dispatchEvent(new Event('online'))
  await running
  expect([done, isWaiting.value]).toEqual([sent, false])
})

test('an account without a password turns its second factor off without one', async () => {
  const profile = { mfa_enabled: true, has_password: false }
  vi.stubGlobal('ProfileCache', { getProfile: async () => profile, clearCache() {} })
  const { useProfile } = await import('../session/useProfile.ts')
  await useProfile().loadProfile()
  const { default: SecondFactorSheet } = await import('./SecondFactorSheet.vue')
  const sheet = mount(SecondFactorSheet, {
    props: { modelValue: true },
    global: { stubs: { teleport: true } },
  })
  await flushPromises()
  expect(sheet.find('input').exists()).toBe(false)
  await sheet.get('form').trigger('submit')
  await flushPromises()
  expect(done).toEqual(['put "/api/account/mfa" {"enabled":false} {"now":true}'])
  // The stubbed requests change nothing behind them, so this false has to come from the app's own
  // handling of the success.
  expect(useProfile().profile.value?.mfa_enabled).toBe(false)
})

// A failed fetch leaves open whether the backend has sent the code, so the sheet must let it be
// typed. A 400 is a clear refusal: no code is on its way.
test.each([
  [new TypeError('Failed to fetch'), true],
  [{ status: 400, detail: 'That is no number.' }, false],
])('a phone code whose sending ends with %o can be typed: %s', async (failure, isAsked) => {
  vi.stubGlobal('ApiUtils', { get: async () => ({}), post: () => Promise.reject(failure), setOffline() {} })
  const { default: PhoneSheet } = await import('./PhoneSheet.vue')
  const sheet = mount(PhoneSheet, { props: { modelValue: true }, global: { stubs: { teleport: true } } })
  await flushPromises()
  await sheet.get('input').setValue('+1')
  await sheet.get('[type=tel]').setValue('5551234567')
  await sheet.get('form').trigger('submit')
  await vi.waitFor(() => expect(show).toHaveBeenCalled())
  await flushPromises()
  expect(sheet.text().includes('Code sent to +1 5551234567')).toBe(isAsked)
})
