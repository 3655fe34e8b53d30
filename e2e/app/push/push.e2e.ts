/*
 * Plays a phone's plugins around the app and checks how push messages and calls reach the person.
 * `playPhone` comes before the page opens and records each plugin call; tests wait for such a call
 * before they emit events, as an event sent earlier might find nobody listening. Emitted events
 * stand for what the system would send, and the results are read from the page's place, its texts
 * and the requests to the local service. The plugin answers are shared, and tests that need others
 * spread them into a copy.
 */
import { expect, type Local, test } from '../../kit/fixtures.ts'
import { place } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

const granted = () => ({ receive: 'granted' })
const plugins = {
  PushNotifications: {
    // The phone hasn't decided yet, so the app has to ask, and `requestPermissions` then grants
    // it.
    checkPermissions: () => ({ receive: 'prompt' }),
    requestPermissions: granted,
    createChannel: () => {},
    // Registering answers nothing here. As on a real phone, the token comes as a separate
    // 'registration' event, which the tests emit themselves.
    register: () => {},
    unregister: () => {},
  },
  LocalNotifications: { registerActionTypes: () => {} },
  VoipCall: {
    configure: () => {},
    register: () => {},
    unregister: () => {},
    getVoipToken: () => ({ token: 'voip-1' }),
    reportAnswered: () => {},
    endCall: () => {},
  },
}
const asked = (local: Local, method: string) => local.asked('/api/notifications/device-token', method)

test('the phone rings for whom it is signed in, and for nobody after', async ({ page, context, local }) => {
  const phone = await playPhone(context, 'ios', plugins)
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/settings`)
  await expect.poll(() => phone.calls.some(({ name }) => name === 'PushNotifications.register')).toBe(true)
  // The action types are read as one text, and the pattern fixes their order as well as their
  // names.
  const [buttons] = phone.calls.filter(({ name }) => name === 'LocalNotifications.registerActionTypes')
  expect(JSON.stringify(buttons)).toMatch(/date_request.*VIEW_DATE.*DECLINE_DATE.*game_invite.*DECLINE_GAME/)
  await phone.emit(page, 'PushNotifications', 'registration', { value: 'push-1' })
  // The two tokens come by different ways, one asked from the plugin and one by event, so their
  // order is left open.
  await expect
    .poll(async () => (await asked(local, 'POST')).map(({ body }) => body))
    .toEqual(
      expect.arrayContaining([
        { token: 'voip-1', platform: 'ios_voip' },
        { token: 'push-1', platform: 'ios' },
      ]),
    )

  // Stands for a session that has ended. Both tokens then have to be taken back from the service,
  // and both plugins unregistered.
  await page.evaluate(() => window.dispatchEvent(new CustomEvent('lu:token-expired')))
  await expect.poll(async () => (await asked(local, 'DELETE')).length).toBe(2)
  // The end is pinned, so `registerActionTypes` doesn't count as a registration.
  const onPhone = () => phone.calls.map(({ name }) => name).filter(name => /\.(un)?register$/.test(name))
  await expect
    .poll(() => onPhone().slice(-2))
    .toEqual(['PushNotifications.unregister', 'VoipCall.unregister'])
  // The next person on this phone gets both again.
  const tokens = await local.post('/local/session', { of: 'ben' })
  // The next person is signed in within the running page, without a reload. The tokens have to be
  // stored before the event, since whoever hears it may read them at once.
  await page.evaluate(given => {
    const { access_token, refresh_token } = given as Record<string, string>
    localStorage.setItem('jwt', access_token!)
    localStorage.setItem('refresh_token', refresh_token!)
    window.dispatchEvent(new CustomEvent('lu:login-success'))
  }, tokens)
  // Sorted, because either plugin may register first.
  await expect
    .poll(() => onPhone().slice(-2).sort())
    .toEqual(['PushNotifications.register', 'VoipCall.register'])
  await phone.emit(page, 'PushNotifications', 'registration', { value: 'push-1' })
  // Two tokens for Ana and two for Ben. The push token is the same as before and still has to be
  // sent again for its new owner.
  await expect.poll(async () => (await asked(local, 'POST')).length).toBe(4)
})

test('a notification opens what it is about; its buttons answer without a screen', async ({
  page,
  context,
  local,
}) => {
  const phone = await playPhone(context, 'android', plugins)
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/settings`)
  await expect.poll(() => phone.calls.some(({ name }) => name === 'PushNotifications.register')).toBe(true)
  expect(phone.calls.filter(({ name }) => name === 'PushNotifications.createChannel')).toHaveLength(4)

  const come = (data: object) =>
    phone.emit(page, 'PushNotifications', 'pushNotificationReceived', {
      title: 'Ben',
      body: 'x'.repeat(120),
      data,
    })
  await come({ type: 'incoming_call' })
  // Both messages have the same title and body, so a notice for the call as well would raise the
  // count below to two.
  await come({ type: 'new_message' })
  // The text is cut to 100 characters: 5 for "Ben: ", 92 of the 120 letters, and 3 dots.
  await expect(page.getByText(`Ben: ${'x'.repeat(92)}...`)).toHaveCount(1)

  const tap = (actionId: string, data: object) =>
    phone.emit(page, 'PushNotifications', 'pushNotificationActionPerformed', {
      actionId,
      notification: { data },
    })
  // The service doesn't know this token, so the answer is that the game is no longer open, and the
  // page stays where it was.
  await tap('DECLINE_GAME', { type: 'game_invite', invite_id: '42', action_token: 'used-up' })
  await expect(page.getByText('This is no longer open.')).toBeVisible()
  expect(page.url()).toContain('#/settings')
  const { profile_secure_id: invited_profile_secure_id } = await local.person('ana')
  const { access_token } = await local.post<{ access_token: string }>('/local/session', { of: 'ben' })
  // The challenge has to come from Ben while the page belongs to Ana, so his token is put into the
  // header by hand.
  await page.evaluate(
    async ([token, challenge]) => {
      const headers = { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' }
      await fetch('/api/games/findme/invite', { method: 'POST', headers, body: JSON.stringify(challenge) })
    },
    [access_token, { invited_profile_secure_id, game_name: 'lines' }] as const,
  )
  // The service gives the data that a real decline button would carry, and this time the answer is
  // accepted.
  const button = await local.post<object>('/local/decline-button', { of: 'ana' })
  await tap('DECLINE_GAME', { type: 'game_invite', ...button })
  await expect(page.getByText('Challenge declined')).toBeVisible()
  // The slash in the id is encoded as `%2F`; left bare, it would split the address into one part
  // more.
  await tap('tap', { type: 'new_message', resource_id: '7', profile_secure_id: 'a/b' })
  await expect.poll(() => place(page)).toBe('#/chat/7/a%2Fb?existing=1')
})

test('what is allowed later in the phone’s settings counts at the return', async ({
  page,
  context,
  local,
}) => {
  let receive = 'denied'
  // `receive` is read at each call, so changing the variable later changes what the running app is
  // told.
  const PushNotifications = { ...plugins.PushNotifications, checkPermissions: () => ({ receive }) }
  const phone = await playPhone(context, 'android', { ...plugins, PushNotifications })
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/settings`)
  const asked = (name: string) => phone.calls.filter(call => call.name === `PushNotifications.${name}`).length
  // The check has to have happened first: that nothing was registered would also be true of an app
  // that hadn't started.
  await expect.poll(() => asked('checkPermissions')).toBe(1)
  expect(asked('register')).toBe(0)
  receive = 'granted'
  // Leaving and returning are both sent, as a visit to the phone's settings would do.
  await phone.emit(page, 'App', 'appStateChange', { isActive: false })
  await phone.emit(page, 'App', 'appStateChange', { isActive: true })
  await expect.poll(() => asked('register')).toBe(1)
})

test('a notification that is tapped before the lock is open waits for its owner', async ({
  page,
  context,
  local,
}) => {
  let refusal = 'userCancel'
  const phone = await playPhone(context, 'android', {
    ...plugins,
    BiometricAuthNative: {
      checkBiometry: () => ({ isAvailable: true, biometryType: 2, code: '' }),
      // While `refusal` holds a code, the prompt fails as if the person had cancelled it, and the
      // app stays locked.
      internalAuthenticate: () => {
        if (refusal) throw { code: refusal, message: refusal }
      },
    },
    PrivacyScreenNative: { setEnabled: () => {} },
  })
  // Stored before the page opens, so that the app finds it at its start and comes up locked.
  phone.keychain.set('lu_app_lock_mirror', '1')
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/settings`)
  const unlock = page
    .getByRole('dialog', { name: 'Lumora is locked' })
    .getByRole('button', { name: 'Unlock' })
  await expect(unlock).toBeEnabled()
  await expect.poll(() => phone.calls.some(({ name }) => name === 'PushNotifications.register')).toBe(true)
  await phone.emit(page, 'PushNotifications', 'pushNotificationActionPerformed', {
    actionId: 'tap',
    notification: { data: { type: 'quickmatch_available', game: 'lines' } },
  })
  // That nothing happens can't be polled for, so a wrong move gets half a second to show itself.
  await page.waitForTimeout(500)
  expect(place(page)).toBe('#/settings')
  refusal = ''
  await unlock.click()
  await expect.poll(() => place(page)).toMatch(/^#\/games\/lines\/lobby/)
})

test('a half-filled form is still there after a look at what a notification was about', async ({
  page,
  context,
  local,
}) => {
  const phone = await playPhone(context, 'android', plugins)
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/tax-profile`)
  await expect.poll(() => phone.calls.some(({ name }) => name === 'PushNotifications.register')).toBe(true)
  const name = page.getByLabel('Legal first name')
  await name.fill('Ana')
  // Two kinds of notification, each with the same form behind it. The second round also shows that
  // the form outlives more than one visit.
  for (const type of ['trust_change', 'date_request']) {
    await phone.emit(page, 'PushNotifications', 'pushNotificationActionPerformed', {
      actionId: 'tap',
      notification: { data: { type } },
    })
    await expect.poll(() => place(page)).not.toBe('#/tax-profile')
    await expect(name).toBeHidden()
    // The name was never saved, so finding it means the page was kept or its values were restored.
    // It also has to be in view again without scrolling.
    await page.goBack()
    await expect(name).toHaveValue('Ana')
    await expect(name).toBeInViewport()
  }
})

test('a call taken on the system screen is taken in the app', async ({ page, context, local }) => {
  const phone = await playPhone(context, 'ios', plugins)
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/settings`)
  // Asking for the token shows that the call plugin is in use, so the answered call is sent only
  // after that.
  await expect.poll(() => phone.calls.some(({ name }) => name === 'VoipCall.getVoipToken')).toBe(true)
  await phone.emit(page, 'VoipCall', 'voipCallAnswered', {
    call_id: '77',
    caller_name: 'Ben',
    call_type: 'video',
  })
  await expect(page.getByRole('heading', { name: 'Ben', exact: true })).toBeVisible()
})

test('a start that cannot renew the session yet still follows a tapped notification', async ({
  page,
  context,
  local,
}) => {
  const phone = await playPhone(context, 'android', plugins)
  await local.signIn(context, 'ana')
  // The sign-in comes first, then the clocks of the service and of the page both go an hour ahead.
  // The session has thus aged for both sides by the same time.
  await local.post('/local/clock', { ahead_ms: 3_600_000 })
  await page.clock.install({ time: Date.now() + 3_600_000 })
  // Refuses the renewal at the start with a 503, a passing failure. The person must not be signed
  // out for it, and the tapped notification still opens its page.
  await local.post('/local/reply', { method: 'POST', path: '/api/auth/refresh', status: 503 })
  await page.goto(`${local.app}/#/settings`)
  await expect.poll(() => phone.calls.some(({ name }) => name === 'PushNotifications.register')).toBe(true)
  await phone.emit(page, 'PushNotifications', 'pushNotificationActionPerformed', {
    actionId: 'tap',
    notification: { data: { type: 'trust_change' } },
  })
  await expect.poll(() => place(page)).toBe('#/trust-center')
})
