/*
 * Fills in the page once the document is parsed: the address that was wanted, the store link, the
 * notes for the platform and the button that opens the app. Blocks start hidden and are revealed
 * by id, and an id that isn't in the document is passed over.
 */
import { whenParsed } from '#web/frame/dom.ts'
import { appSchemeUrl, detectPlatform, safeNextPath } from './address.ts'
import './style.css'

const byId = (id: string) => document.getElementById(id)
const show = (id: string) => byId(id)?.classList.remove('hidden')
const write = (id: string, text: string) => {
  const element = byId(id)
  if (element) element.textContent = text
}

function showPlatform() {
  const platform = detectPlatform(navigator)
  if (platform === 'desktop') return show('desktop-note')
  show('open-app-block')
  if (platform === 'android') return show('android-note')
  show('ios-note')
  byId('android-btn')?.classList.add('hidden')
  write('store-heading', 'Coming to iOS')
}

whenParsed(() => {
  const path = safeNextPath(location.search)
  if (path && byId('requested-path')) {
    write('requested-path', path)
    show('requested-page')
  }
  byId('android-btn')?.setAttribute('href', `https://play.google.com/store/apps/details?id=${__APP_ID__}`)
  showPlatform()
  const app = appSchemeUrl(path)
  // Without a valid profile id the link is the bare scheme, and the label stays.
  if (app.includes('profile')) write('open-app-label', 'Open this profile in the app')
  byId('open-app-btn')?.addEventListener('click', () => {
    location.href = app
  })
})
