/*
 * Connects the controls of the FindMe page with its filters, its two views and its sidebar.
 * Selects and checkboxes are built from the shared choices; a change writes the new value into
 * filters and then asks for a debounced load, so quick changes are gathered. setupEventListeners
 * ties it all together and needs the page's markup in place, since several elements are taken for
 * granted. Call it once: a second call would add options and listeners again.
 */
import { choices } from '#core/find-me/filters.ts'
import { openLayer } from '#core/page/open-layers.ts'
import { element } from '#web/frame/dom.ts'
import { initMap, refreshMap } from './map.ts'
import { setupModal } from './modal.ts'
import { debouncedLoadUsers } from './people.ts'
import { byId, filters, state } from './state.ts'
import { clearAllStatuses, selectAllStatuses } from './statuses.ts'

/** Milliseconds after which the map has its place on the page. */
const SETTLED = 100

function fillSelect<Key extends 'gender' | 'sort'>(key: Key, label: (value: string) => string) {
  const select = byId<HTMLSelectElement>(`${key}Filter`)!
  for (const value of choices[key]) select.add(new Option(label(value), value))
  // After the options are added: a select can't take a value that it has no option for.
  select.value = filters[key]
  select.addEventListener('change', () => {
    filters[key] = select.value as (typeof filters)[Key]
    debouncedLoadUsers()
  })
}

function fillBoxes(key: 'skinTones' | 'languages', className: string) {
  const group = byId(key)!
  for (const value of choices[key]) {
    const box = Object.assign(element('input', className), { type: 'checkbox', value })
    group.append(element('label', '', box, value))
  }
  // The change event bubbles, so one listener on the group serves all its boxes. The list is read
  // anew from what is checked, which keeps it free of doubles and in the order of the choices.
  group.addEventListener('change', () => {
    const chosen = group.querySelectorAll<HTMLInputElement>(`.${className}:checked`)
    filters[key] = [...chosen].map(({ value }) => value)
    debouncedLoadUsers()
  })
}

const viewButtons = () => document.querySelectorAll<HTMLButtonElement>('.findme-page .toggle-btn')

async function showView(view: typeof state.currentView) {
  // Without this, a click on the active button would set up the map again.
  if (view === state.currentView) return
  state.currentView = view
  for (const button of viewButtons()) {
    const isShown = button.dataset.view === view
    button.classList.toggle('active', isShown)
    button.ariaPressed = String(isShown)
  }
  byId('map')!.classList.toggle('active', view === 'map')
  byId('gridContainer')!.classList.toggle('hidden', view === 'map')
  if (view !== 'map') return
  // The container is shown first and the map refreshed a little later, when its size on the page
  // is settled.
  await initMap()
  setTimeout(refreshMap, SETTLED)
}

let leaveSidebar: (() => void) | undefined
function openSidebar(open: boolean) {
  byId('sidebar')?.classList.toggle('open', open)
  // The former layer is given up before a new one is opened, so opening twice doesn't leave two
  // behind. Closing runs through here as well, whether by a click or by the layer itself.
  leaveSidebar?.()
  leaveSidebar = open ? openLayer(() => openSidebar(false)) : undefined
  const toggle = byId('sidebarToggle')
  if (toggle) toggle.ariaExpanded = String(open)
}

function setupSidebar() {
  for (const header of document.querySelectorAll<HTMLElement>('.sidebar-collapsible-header'))
    header.addEventListener('click', () => {
      const collapsed = header.classList.toggle('collapsed')
      byId(header.dataset.target!)?.classList.toggle('collapsed', collapsed)
      header.ariaExpanded = String(!collapsed)
    })
  byId('sidebarToggle')?.addEventListener('click', event => {
    // If this click went on to the main view, the listener there would close at once what the
    // toggle has just opened.
    event.stopPropagation()
    openSidebar(!byId('sidebar')!.classList.contains('open'))
  })
  document.querySelector('.findme-main-view')?.addEventListener('click', () => openSidebar(false))
}

export function setupEventListeners() {
  fillSelect('gender', value => value)
  // The label of a sort order is 'Age' for 'age' and 'Distance' for whatever else the choices
  // hold.
  fillSelect('sort', value => (value === 'age' ? 'Age' : 'Distance'))
  fillBoxes('skinTones', 'skinToneCheckbox')
  fillBoxes('languages', 'languageCheckbox')
  byId('btnSelectAll')!.addEventListener('click', selectAllStatuses)
  byId('btnClearAll')!.addEventListener('click', clearAllStatuses)
  for (const button of viewButtons())
    button.addEventListener('click', () => void showView(button.dataset.view as typeof state.currentView))
  setupSidebar()
  setupModal()
}
