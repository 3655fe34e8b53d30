/*
 * Tests the header as a page has it, from its markup to its requests, panels and stored data.
 * `openWithHeader` starts it with a given token, answers and address, and hands back the means to
 * sign in, change answers, count requests and let socket events arrive. The tests then click or
 * send events and look at the document and `localStorage`. `settle` comes before checks that
 * depend on replies still under way.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import markup from '#web/public/components/header.html?raw'
import { answer, later, tokenOf } from '#web/session/test-page.ts'
import { ana, byId, click, isHidden, openWithHeader, settle } from './test-header.ts'

const isGuest = () => byId('app-header').classList.contains('header-guest-mode')
const isMenuOpen = () => byId('user-dropdown').classList.contains('elite-dropdown-open')

/** As after a change of view, which puts a copy of the header into the new page. */
function renewMarkup() {
  const container = byId('app-header-container')
  // Writing the markup back makes new elements that look the same but have no listeners.
  container.innerHTML = String(container.innerHTML)
}

beforeEach(() => {
  for (const level of ['error', 'warn', 'debug'] as const) vi.spyOn(console, level).mockReturnValue()
})
afterEach(() => {
  // Only some tests fake the clock; the others need the real one back.
  vi.useRealTimers()
})

test.each([
  ['nobody', true, null],
  ['a token that has run out', true, tokenOf(1, -5)],
  ['a token that stands', false, tokenOf(1)],
])('%s: guest %s', async (_, guest, token) => {
  const { asked } = await openWithHeader(token)
  expect(isGuest()).toBe(guest)
  // For a guest nothing but the markup is fetched: no profile, no counts.
  if (guest) expect(asked()).toEqual(['/components/header.html'])
})

test('a header that could not be had is not asked for again before the network is back', async () => {
  const { header, asked, replies } = await openWithHeader(null, {
    '/components/header.html': () => answer('', 503),
  })
  // Asking again settles although there is no header, and the count below shows that it sent no
  // second request.
  await header.ensureLoaded()
  expect(byId('app-header-container').innerHTML).toBe('')
  expect(asked()).toHaveLength(1)
  // The good answer has to be in place before the event, which sets off the new try.
  replies['/components/header.html'] = markup
  window.dispatchEvent(new CustomEvent('lu:network-online'))
  await settle()
  expect(isGuest()).toBe(true)
})

test('a page does not wait for ever for its header', async () => {
  vi.useFakeTimers()
  const { reply, send } = later()
  const { header } = await openWithHeader(null, { '/components/header.html': () => reply })
  // The reply is still open, so this promise can only settle by running out of patience, within
  // three seconds.
  const loaded = header.ensureLoaded()
  await vi.advanceTimersByTimeAsync(3000)
  await loaded
  // Markup that comes after the wait was given up is still put in.
  send(answer(markup))
  await settle()
  expect(isGuest()).toBe(true)
})

test('a session that is restored after the start brings the whole header', async () => {
  const { header, signIn, connection } = await openWithHeader(null, {
    '/api/notifications/unread-count': { count: 2 },
    '/api/schedule/invitations/received/count': { count: 1 },
  })
  // The page began as a guest's, so menu, score and badges below can only come from what the
  // sign-in sets off.
  signIn(tokenOf(1))
  await header.ensureLoaded()
  await settle()
  expect(isGuest()).toBe(false)
  click('user-profile-btn')
  expect(isMenuOpen()).toBe(true)
  expect(byId('user-trust-score').textContent).toBe('73%')
  expect(byId('user-trust-bar').style.backgroundColor).toBe('#3b82f6')
  expect(isHidden('notification-badge')).toBe(false)
  expect(isHidden('schedules-pending-badge')).toBe(false)
  // This count comes over the socket; no request is needed for the badge to show.
  connection.arrive('unread_count', { unread_count: 1 })
  expect(isHidden('messages-unread-badge')).toBe(false)
})

test('only a refused session ends; any other failure leaves it', async () => {
  const { header, replies, profiles } = await openWithHeader(tokenOf(1), {
    '/api/profile/me': () => answer('down', 500),
  })
  // The profile failed with 500, yet the person stays signed in, with a “U” for want of a name.
  expect(isGuest()).toBe(false)
  expect(byId('user-avatar').textContent).toBe('U')
  expect(localStorage.getItem('jwt')).not.toBeNull()

  // Gives the header a person although the address still answers 500. That puts Ana into the
  // stored avatar, so its removal further down proves something.
  profiles.updateCache(ana as never)
  await header.refreshAvatar()
  expect(localStorage.getItem('lu_header_avatar')).toContain('Ana')
  // With the profile still in the cache, the next start might not ask and so never meet the 401.
  profiles.clearCache()
  replies['/api/profile/me'] = () => answer({ detail: 'Session expired' }, 401)
  renewMarkup()
  await header.init()
  await settle()
  expect(isGuest()).toBe(true)
  expect(localStorage.getItem('jwt')).toBeNull()
  expect(localStorage.getItem('lu_header_avatar')).toBeNull()
})

test('a profile that comes after a change of person leaves no trace', async () => {
  const { reply, send } = later()
  const { signIn } = await openWithHeader(tokenOf(1), { '/api/profile/me': () => reply })
  // The first person's profile is still on its way when the second signs in; the reply then brings
  // a name that must not be stored for the new one.
  signIn(tokenOf(2))
  send(answer(ana))
  await settle()
  expect(localStorage.getItem('userNickname')).toBeNull()
  expect(localStorage.getItem('lu_header_avatar')).toBeNull()
  expect(localStorage.getItem('jwt')).toBe(tokenOf(2))
})

test('what was known a day ago is shown at once, older than that it is not', async () => {
  // The limit is 24 hours, or 86,400,000 ms. 25 hours make 90,000,000, so that entry is refused
  // and removed.
  const hours = (n: number) => Date.now() - n * 3_600_000
  const known = (ts?: number) =>
    localStorage.setItem('lu_header_avatar', JSON.stringify({ photoUrl: '/photos/1', nickname: 'Kim', ts }))
  await openWithHeader(null)
  const header = window.HeaderComponent as unknown as { _restoreAvatarCache(): boolean }
  known(hours(25))
  expect(header._restoreAvatarCache()).toBe(false)
  expect(localStorage.getItem('lu_header_avatar')).toBeNull()
  // An entry without a time can't be too old and is shown.
  known()
  expect(header._restoreAvatarCache()).toBe(true)
  expect(byId('user-name').textContent).toBe('Kim')
  // The stored path was relative; the avatar gets it with the API's address in front.
  expect(byId('user-avatar').style.backgroundImage).toBe('url("https://api.test/photos/1")')
  // Broken JSON counts as nothing known and must not throw.
  localStorage.setItem('lu_header_avatar', '{')
  expect(header._restoreAvatarCache()).toBe(false)
})

test('a known photo that can no longer be had gives way to the initials', async () => {
  vi.stubGlobal(
    'Image',
    class {
      onerror?: () => void
      set src(_: string) {
        // Fails a moment after `src` is set, as a real image would, and not within the assignment.
        queueMicrotask(() => this.onerror?.())
      }
    },
  )
  const { header, signIn } = await openWithHeader(null, {
    '/api/profile/me': { ...ana, primary_photo_url: '/photos/gone' },
  })
  // The same photo as in the profile, as a full address. Initials replace a photo that fails only
  // where the avatar shows that very one.
  localStorage.setItem(
    'lu_header_avatar',
    JSON.stringify({ photoUrl: 'https://api.test/photos/gone', nickname: 'Ana' }),
  )
  signIn(tokenOf(1))
  await header.ensureLoaded()
  // Before the failure is known, the remembered photo is on show.
  expect(byId('user-avatar').style.backgroundImage).toContain('/photos/gone')
  await settle()
  expect(byId('user-avatar').textContent).toBe('A')
  expect(byId('user-avatar').style.backgroundImage).toContain('gradient')
})

test('one panel is open at a time, and each control acts once however often the header starts', async () => {
  const { header, connection, count } = await openWithHeader(tokenOf(1))
  // Starts the header again on the same markup, then twice on a fresh copy. Handlers added twice
  // would open and close the menu with one click, and the checks below would find it shut.
  await header.init()
  renewMarkup()
  await header.init()
  await header.init()
  await settle()
  click('user-profile-btn')
  expect(isMenuOpen()).toBe(true)
  click('mobile-menu-toggle')
  expect([isMenuOpen(), isHidden('mobile-menu')]).toEqual([false, false])
  click('notifications-btn')
  expect(isHidden('mobile-menu')).toBe(true)
  expect(byId('notifications-btn').getAttribute('aria-expanded')).toBe('true')
  // A click outside reaches the document, which closes whatever panel is open.
  document.body.click()
  expect(byId('notifications-btn').getAttribute('aria-expanded')).toBe('false')

  const theme = document.documentElement.classList.contains('dark')
  click('dark-mode-toggle')
  expect(document.documentElement.classList.contains('dark')).toBe(!theme)
  // The starts above have asked for this count too, so only the difference tells. A listener
  // registered twice would add two.
  const before = count('/api/schedule/invitations/received/count')
  connection.arrive('schedule_invitation_accepted')
  expect(count('/api/schedule/invitations/received/count')).toBe(before + 1)
})

test('the link of the page is marked, whatever stands at the end of its address', async () => {
  // The address ends in a slash, while the link's `data-page` is plain `schedule`.
  await openWithHeader(tokenOf(1), {}, '/schedule/')
  const marked = [...document.querySelectorAll<HTMLElement>('.header-nav-link.border-primary')]
  expect(marked.map(link => link.dataset.page)).toEqual(['schedule'])
  // The transparent border has to go, or it would compete with the coloured one.
  expect(marked[0]!.matches('.border-transparent')).toBe(false)
})

test.each([
  ['light', false, 'dark'],
  ['system', true, 'light'],
  [null, false, 'dark'],
  ['sepia', false, 'dark'],
])('theme %s: dark %s, a click brings %s', async (stored, dark, next) => {
  // The system prefers dark in every case, but only the stored “system” follows it; a missing or
  // unknown value gives light.
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  // The root element outlives a test, and with it the theme class of the one before.
  document.documentElement.className = ''
  const heard = vi.fn()
  const { header } = await openWithHeader(null)
  if (stored) localStorage.setItem('theme', stored)
  // Started again, since the theme was stored after the page had opened.
  await header.init()
  expect(document.documentElement.classList.contains('dark')).toBe(dark)
  // Starting only reads the choice: nothing is written for null, and “sepia” isn't corrected.
  expect(localStorage.getItem('theme')).toBe(stored)
  addEventListener('lu:theme-changed', event => heard(event.detail), { once: true })
  click('dark-mode-toggle')
  expect(localStorage.getItem('theme')).toBe(next)
  expect(heard).toHaveBeenCalledWith({ theme: next, source: 'header' })
  // The icon shows what the next click brings: the sun's name while it is dark.
  expect(byId('dark-mode-icon').textContent).toBe(next === 'dark' ? 'light_mode' : 'dark_mode')
})
