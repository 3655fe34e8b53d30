/*
 * Shows the catalogue of statuses as buttons and keeps them in step with the person's interests. A
 * press doesn't mark its button directly: it asks for a change of interests, and the watcher on
 * them marks the buttons and asks for a new search. The counts come from the people found last, so
 * they are refreshed from outside after a search. The buttons aren't stored but looked up in the
 * document whenever they are needed.
 */
import { watch } from 'vue'
import { catalogue, interests, MAX_STATUSES, ownStatuses } from '#core/find-me/own-statuses.ts'
import { countOf } from '#core/find-me/people.ts'
import { stacking } from '#core/look/stacking.ts'
import type { FindMeStatus } from '#core/records/find-me.ts'
import { chooseInterests, switchInterest } from '#web/find-me/interests.ts'
import { element } from '#web/frame/dom.ts'
import { debouncedLoadUsers } from './people.ts'
import { byId, state } from './state.ts'

const buttons = () => [...document.querySelectorAll<HTMLButtonElement>('#statusContainer .status-btn')]

function markChosen() {
  for (const button of buttons()) {
    // The name in the button's data is the key by which interests and counts are matched.
    const chosen = interests.value.includes(button.dataset.status!)
    button.classList.toggle('selected', chosen)
    button.ariaPressed = String(chosen)
  }
  const { length } = interests.value
  byId('selectedCount')!.textContent = length ? `${length} / ${MAX_STATUSES}` : '0 — showing all users'
}

/** In brackets after each status: how many of those found carry it. */
export function updateStatusCounts() {
  for (const button of buttons()) {
    const count = countOf(state.allUsers, button.dataset.status!)
    button.querySelector('.status-count')!.textContent = count ? `(${count})` : ''
  }
}

function renderStatusSection() {
  const blocks = Object.entries(catalogue.value.value ?? {}).map(([category, statuses]) =>
    element(
      'section',
      'status-category',
      element('h3', '', category),
      element('div', 'status-grid', ...statuses.map(statusButton)),
    ),
  )
  byId('statusContainer')!.replaceChildren(...blocks)
  // Counts and marks are set after the new blocks are in place, since both look for the buttons in
  // the document.
  updateStatusCounts()
  markChosen()
}

function statusButton({ name, emoji }: FindMeStatus) {
  const label = emoji ? `${emoji} ${name} ` : `${name} `
  const button = element('button', 'status-btn', label, element('span', 'status-count'))
  button.type = 'button'
  button.dataset.status = name
  button.addEventListener('click', () => void switchInterest(name, showMaxStatusWarning))
  return button
}

/** Keeps them current for as long as the page is there. Resolves once the first search can go by them. */
export async function showStatuses() {
  // Once the container has left the document, the next change stops all followers and watchers
  // instead of drawing.
  const isHere = () => !!byId('statusContainer')
  const ends = [
    catalogue.follow(),
    ownStatuses.follow(),
    watch(catalogue.value, () => (isHere() ? renderStatusSection() : end())),
    watch(interests, (now, before) => {
      if (!isHere()) return end()
      markChosen()
      // A new array with the same names in the same order is no reason to search: both read "a,b"
      // as strings.
      if (String(now) !== String(before)) debouncedLoadUsers()
    }),
  ]
  // The watchers above may name this before it is defined, because they run only on later changes.
  const end = () => {
    for (const stop of ends) stop()
  }
  // The caller waits for this before its first search, so that the search can use the saved
  // interests.
  await Promise.all([catalogue.refresh(), ownStatuses.refresh()])
}

export function selectAllStatuses() {
  const all = buttons().map(button => button.dataset.status!)
  // They didn't load: that is no wish to have none.
  if (!all.length) return void catalogue.read()
  if (all.length >= MAX_STATUSES) showMaxStatusWarning()
  void chooseInterests(all)
}
export const clearAllStatuses = () => void chooseInterests([])

function showMaxStatusWarning() {
  // Repeated presses leave one toast, not a pile. The timers of a removed toast still run, but
  // only touch a detached element.
  for (const earlier of document.querySelectorAll('.findme-toast')) earlier.remove()
  const toast = element('div', 'findme-toast', `You can select a maximum of ${MAX_STATUSES} interests`)
  toast.role = 'status'
  toast.style.zIndex = String(stacking.TOAST)
  document.body.append(toast)
  // The class comes a moment after the insertion, which gives a style transition a state to start
  // from.
  setTimeout(() => toast.classList.add('visible'), 10)
  setTimeout(() => {
    toast.classList.remove('visible')
    // The toast stays in the document 300 ms longer, so it is gone about 3.3 seconds after it
    // came.
    setTimeout(() => toast.remove(), 300)
  }, 3000)
}
