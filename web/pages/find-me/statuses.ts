import { MAX_STATUSES, ownStatuses } from '#core/find-me/own-statuses.ts'
import { countOf, nameOfStatus } from '#core/find-me/people.ts'
import { stacking } from '#core/look/stacking.ts'
import type { GivenStatus } from '#core/records/find-me.ts'
import { fetchOwnStatuses, fetchStatuses, saveOwnStatuses } from '#web/find-me/api.ts'
import { element } from '#web/frame/dom.ts'
import { debouncedLoadUsers } from './people.ts'
import { byId, state } from './state.ts'

const own = ownStatuses({
  read: fetchOwnStatuses,
  async save(names) {
    try {
      await saveOwnStatuses(names)
    } catch (error) {
      console.warn('[FindMe] Failed to save statuses:', error)
      throw error
    }
  },
  show(names) {
    state.userStatuses = names
    markChosen()
  },
  onLate: () => debouncedLoadUsers(),
})

window.addEventListener('lu:network-online', own.tryAgain)

const buttons = () => [...document.querySelectorAll<HTMLButtonElement>('#statusContainer .status-btn')]

function markChosen() {
  for (const button of buttons()) {
    const chosen = state.userStatuses.includes(button.dataset.status!)
    button.classList.toggle('selected', chosen)
    button.ariaPressed = String(chosen)
  }
  updateSelectedCount()
}

function updateSelectedCount() {
  const { length } = state.userStatuses
  byId('selectedCount')!.textContent = length ? `${length} / ${MAX_STATUSES}` : '0 — showing all users'
}

/** In brackets after each status: how many of those found carry it. */
export function updateStatusCounts() {
  for (const button of buttons()) {
    const count = countOf(state.allUsers, button.dataset.status!)
    button.querySelector('.status-count')!.textContent = count ? `(${count})` : ''
  }
}

export async function loadStatuses() {
  try {
    const reply = await fetchStatuses()
    renderStatusSection(reply?.status_data ?? reply)
  } catch (error) {
    console.warn('[FindMe] Failed to load statuses:', error)
  }
}

/** Backends also send one list without categories. */
function renderStatusSection(given: unknown) {
  const categories = Array.isArray(given) ? { Activities: given } : ((given ?? {}) as Record<string, unknown>)
  const blocks = Object.entries(categories).flatMap(([category, statuses]) =>
    Array.isArray(statuses)
      ? element(
          'section',
          'status-category',
          element('h3', '', category),
          element('div', 'status-grid', ...statuses.map(statusButton)),
        )
      : [],
  )
  byId('statusContainer')!.replaceChildren(...blocks)
  markChosen()
}

function statusButton(status: GivenStatus) {
  const name = nameOfStatus(status)
  const emoji = typeof status === 'string' ? '' : status.emoji
  const label = emoji ? `${emoji} ${name} ` : `${name} `
  const button = element('button', 'status-btn', label, element('span', 'status-count'))
  button.type = 'button'
  button.dataset.status = name
  button.addEventListener('click', () => toggleStatus(name))
  return button
}

export const loadMyStatuses = () =>
  own.load().catch(error => console.warn('[FindMe] Failed to load my statuses:', error))

function toggleStatus(name: string) {
  if (own.toggle(name)) debouncedLoadUsers()
  else showMaxStatusWarning()
}
export function selectAllStatuses() {
  const first = buttons().slice(0, MAX_STATUSES)
  own.replace(first.map(button => button.dataset.status!))
  if (first.length === MAX_STATUSES) showMaxStatusWarning()
  debouncedLoadUsers()
}
export function clearAllStatuses() {
  own.replace([])
  debouncedLoadUsers()
}

function showMaxStatusWarning() {
  for (const earlier of document.querySelectorAll('.findme-toast')) earlier.remove()
  const toast = element('div', 'findme-toast', `You can select a maximum of ${MAX_STATUSES} interests`)
  toast.role = 'status'
  toast.style.zIndex = String(stacking.TOAST)
  document.body.append(toast)
  setTimeout(() => toast.classList.add('visible'), 10)
  setTimeout(() => {
    toast.classList.remove('visible')
    setTimeout(() => toast.remove(), 300)
  }, 3000)
}
