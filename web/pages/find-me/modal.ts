/*
 * Shows one person's details in a modal and offers a chat, a gift or a game with them. The chosen
 * person is kept in a module variable from opening to closing, and the buttons act on whoever is
 * there. That is why setupModal can attach its listeners once, before anybody is chosen. Closing
 * clears the person, folds the game picker and releases the hold on attention.
 */
import { initialOf, nameOfStatus, statusesOf, topStatusesOf } from '#core/find-me/people.ts'
import type { FindMeUser, GivenStatus } from '#core/records/find-me.ts'
import { findmeGameOptions, inviteToPlay } from '#web/find-me/invite.ts'
import { openChat } from '#web/find-me/open-chat.ts'
import { element } from '#web/frame/dom.ts'
import { type Attention, holdAttention } from '#web/modal/attention.ts'
import { photoNode } from './grid.ts'
import { byId } from './state.ts'

let selectedModalUser: FindMeUser | null = null
let attention: Attention | undefined

const wordsOf = (status: GivenStatus) =>
  typeof status === 'object' && status.emoji ? `${status.emoji} ${status.name}` : nameOfStatus(status)

const showTags = (id: string, statuses: GivenStatus[], none: string) =>
  byId(id)!.replaceChildren(
    ...(statuses.length ? statuses.map(status => element('span', '', wordsOf(status))) : [none]),
  )

export function openUserModal(user: FindMeUser) {
  // This comes before the assignment because closing sets the person to null. It also releases the
  // hold of a modal that is still open, whose handle would otherwise be overwritten below.
  closeModal()
  selectedModalUser = user
  const { nick_name, age, gender, distance, trust_tier } = user
  // Missing facts become falsy entries, which are filtered out before joining. A distance of 0
  // still reads "0 mi away".
  const facts = [
    age && `${age} years old`,
    gender,
    distance != null && `${Math.round(distance)} mi away`,
    trust_tier && `Trust: ${trust_tier}`,
  ]
  byId('modalName')!.textContent = nick_name || 'Anonymous'
  byId('modalPhotoContainer')!.replaceChildren(photoNode(user, nick_name ?? '', initialOf(nick_name, 'U')))
  byId('modalMeta')!.textContent = facts.filter(Boolean).join(' • ')
  byId('modalBio')!.textContent = user.bio || user.about || 'No bio available'
  showTags('modalStatuses', statusesOf(user), 'No current interests')
  showTags('modalTopStatuses', topStatusesOf(user), 'No top interests yet')
  const modal = byId('userModal')!
  modal.hidden = false
  modal.classList.add('active')
  attention = holdAttention(modal, modal.querySelector<HTMLElement>('.card')!, closeModal)
}

/**
 * Can be called with nothing open: each step then finds its work already done or its target
 * absent.
 */
export function closeModal() {
  selectedModalUser = null
  showGames(false)
  const modal = byId('userModal')
  if (modal) modal.hidden = true
  modal?.classList.remove('active')
  attention?.release()
  attention = undefined
}

function leaveFor(action?: 'gift') {
  // The chat has to be opened first, since closing forgets whom it is for.
  if (selectedModalUser) openChat(selectedModalUser, action)
  closeModal()
}

function showGames(shown: boolean) {
  const list = byId('gamePickerDropdown')
  // Nothing to do when the list is already in the wanted state, which is the usual case for clicks
  // elsewhere on the page.
  if (!list || list.hidden === !shown) return
  list.hidden = !shown
  byId('modalInviteBtn')!.ariaExpanded = String(shown)
  if (shown) list.scrollIntoView({ block: 'nearest' })
}

function invite(game: (typeof findmeGameOptions)[number]['id']) {
  const id = selectedModalUser?.profile_secure_id
  if (!id) return console.warn('[FindMe] Nobody to invite')
  showGames(false)
  void inviteToPlay(id, game)
}

export function setupModal() {
  const games = findmeGameOptions.map(({ id, name, emoji }) => {
    const entry = element('button', 'game-picker-item', `${emoji} ${name}`)
    entry.type = 'button'
    entry.dataset.game = id
    entry.addEventListener('click', () => invite(id))
    return entry
  })
  const list = byId('gamePickerDropdown')!
  list.replaceChildren(...games)
  for (const id of ['modalCloseBtn', 'modalCloseBtnBottom']) byId(id)!.addEventListener('click', closeModal)
  byId('modalSendMsg')!.addEventListener('click', () => leaveFor())
  byId('modalGiftBtn')!.addEventListener('click', () => leaveFor('gift'))
  const opener = byId('modalInviteBtn')!
  opener.addEventListener('click', () => showGames(!!list.hidden))
  document.addEventListener('click', ({ target }) => {
    // A click on the opener bubbles up to the document after its own listener has run. Without
    // this exception the list would be shown and hidden again by the same click.
    if (![opener, list].some(part => part.contains(target as Node))) showGames(false)
  })
}
