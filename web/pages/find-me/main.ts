// An older page of its own for people who are open to meet, first as cards, then on a map. The explorer has the newer
// one. This one has no application: it fills and wires its own markup.
import './style.css'
import { whenParsed } from '#web/frame/dom.ts'
import { setupEventListeners } from './controls.ts'
import { showSkeletonCards } from './grid.ts'
import { loadUsers } from './people.ts'
import { updateUserProfileSection } from './profile.ts'
import { initSliders } from './sliders.ts'
import { state } from './state.ts'
import { showStatuses } from './statuses.ts'

async function start() {
  if (window.ProfileCache) {
    state.currentProfile = await window.ProfileCache.ensureAuthenticated()
    // The way leads to the sign-in.
    if (window.ProfileCache._redirecting) return
  }
  await window.HeaderComponent?.ensureLoaded()
  updateUserProfileSection()
  showSkeletonCards()
  await showStatuses()
  await loadUsers()
  initSliders()
  setupEventListeners()
}

whenParsed(() => void start())
