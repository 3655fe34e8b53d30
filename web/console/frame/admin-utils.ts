/*
 * Puts the helpers that console pages share on `window.AdminUtils`: requests, session, dates and
 * theme. It has to load before code that calls them.
 */
import { deviceKeys } from '#core/storage/device.ts'
import { formatRelativeTime } from '#ui/time.ts'
import { apiBase } from '#web/http/api-base.ts'
import { signOut } from '#web/session/sign-out.ts'
import { storedToken } from '#web/session/tokens.ts'
import { adminFetch } from './admin-fetch.ts'

window.AdminUtils = {
  getAPI: () => apiBase('local'),
  getToken: () => storedToken() ?? '',
  adminFetch,
  relativeTime: date => formatRelativeTime(date, { maxDays: 30, dateOptions: {} }) || '—',
  formatDate(date) {
    // `new Date(null)` would be the first day of 1970, so an empty date is made invalid on purpose
    // and ends as a dash.
    const day = new Date(date || Number.NaN)
    if (Number.isNaN(day.getTime())) return '—'
    return day.toLocaleDateString([], { year: 'numeric', month: 'short', day: 'numeric' })
  },
  toggleTheme() {
    // `toggle` returns whether the class is there now, which is the state to store.
    const isDark = document.documentElement.classList.toggle('dark')
    localStorage.setItem(deviceKeys.theme, isDark ? 'dark' : 'light')
    return isDark
  },
  logout: () => signOut(true, '/auth/login/'),
}
