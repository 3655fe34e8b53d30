/*
 * Lets two detectives vote one after the other in the same sheet and then acts on both votes.
 * confirmAccusation runs once per vote: the first time it hands the sheet to the second voter, the
 * second time it closes it and, after a short pause, either calls `accused` or shows where the two
 * differ. The choice and the votes live in the shared `state`, and closeAccuseModal clears the
 * votes there.
 */
import { element } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { sheet } from '../kit/sheet.ts'
import { stopCountdown } from './countdown.ts'
import { state } from './game.ts'
import { portrait } from './pictures.ts'
import { place } from './place.ts'
import { sfxClick, sfxSting } from './sound.ts'
import { clearVotes, type Votes, vote } from './state.ts'
import { CASE, say, sayMarkup, suspectName, T } from './texts.ts'

/** From the second vote to what comes of it. */
const SUSPENSE_MS = 320

/**
 * closeAccuseModal is a function declaration, so it can be passed here before its text is reached.
 */
const accuseModal = sheet('accuseModal', closeAccuseModal, { tapBeside: false })
const disagreeModal = sheet('disagreeModal', undefined, { tapBeside: false })
export const closeDisagree = disagreeModal.close

let suspense: ReturnType<typeof setTimeout> | undefined
/** A verdict or a new game has come first. */
export const dropVotes = () => {
  clearTimeout(suspense)
  closeAccuseModal()
}

export function closeAccuseModal() {
  accuseModal.close()
  clearVotes(state)
}

const confirm = () => byId<HTMLButtonElement>('accuseConfirm')
function choose(suspect: string | null) {
  state.accuseSelected = suspect
  for (const choice of byId('accuseGrid').children as Iterable<HTMLElement>) {
    const isChosen = choice.dataset.suspect === suspect
    choice.classList.toggle('selected', isChosen)
    choice.ariaPressed = String(isChosen)
  }
  confirm().disabled = suspect === null
}

function updateAccuseVoterUI() {
  const isA = state.accuseVoter === 1
  byId('accuseModal').dataset.detective = isA ? 'a' : 'b'
  byId('accuseVoter').textContent = T(isA ? 'accuseVoterA' : 'accuseVoterB')
  choose(null)
}

function renderAccuseGrid() {
  const choices = CASE.suspects.map(suspect => {
    const choice = element('button', 'choice', portrait(suspect), element('span', 'name', suspect.name))
    choice.dataset.suspect = suspect.id
    choice.addEventListener('click', () => {
      choose(suspect.id)
      sfxClick(700)
      pulse('light')
    })
    return choice
  })
  byId('accuseGrid').replaceChildren(...choices)
}

export function openAccuseModal() {
  clearVotes(state)
  say(byId('accuseSub'), 'accuseSub')
  // The grid has to stand before updateAccuseVoterUI, whose choose(null) walks its buttons and
  // gives each its first ariaPressed.
  renderAccuseGrid()
  updateAccuseVoterUI()
  accuseModal.open()
  place.light(0.7)
  sfxSting()
  pulse('medium')
}

/** `accused` runs with the suspect whom both have named. */
export function confirmAccusation(accused: (suspect: string) => void) {
  if (state.accuseSelected === null) return
  const votes = vote(state)
  sfxClick(500)
  pulse('medium')
  if (!votes) {
    updateAccuseVoterUI()
    sayMarkup(byId('accuseSub'), T('accuseAChosen'))
    // choose(null) has just disabled the confirm button, so the focus moves to the sheet for the
    // second voter.
    byId('accuseModal').focus({ preventScroll: true })
    return
  }
  closeAccuseModal()
  // Closing has cleared the votes in `state`, so `votes` is read from here on. If the two differ,
  // null leaves the countdown running.
  const agreed = votes[1] === votes[2] ? votes[1] : null
  // They were in time: no second that runs out now takes it from them.
  if (agreed) stopCountdown()
  const board = byId('boardScreen')
  // During the pause the board takes neither clicks nor focus, so nobody opens a new vote before
  // the outcome of this one shows.
  board.inert = true
  suspense = setTimeout(() => {
    board.inert = false
    byId('boardAccuse').focus({ preventScroll: true })
    if (agreed) accused(agreed)
    else showDisagree(votes)
  }, SUSPENSE_MS)
}

function showDisagree(votes: Votes) {
  byId('disagreeA').textContent = suspectName(votes[1])
  byId('disagreeB').textContent = suspectName(votes[2])
  disagreeModal.open()
  sfxClick(260)
  pulse('medium')
}
