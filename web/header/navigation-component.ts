// The menu of pages that bring their own instead of the site's header. Loaded after the elements that it wires.
import { sessionKeys } from '#core/storage/session.ts'

const byId = (id: string) => document.getElementById(id)

byId('mobile-menu-btn')?.addEventListener('click', () => byId('mobile-menu')?.classList.toggle('hidden'))

byId('mobile-logout-btn')?.addEventListener('click', () => {
  if (window.AuthUtils) return window.AuthUtils.logout()
  localStorage.removeItem(sessionKeys.accessToken)
  localStorage.removeItem(sessionKeys.refreshToken)
  location.href = `${location.origin}/`
})
