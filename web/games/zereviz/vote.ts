/*
 * Runs a vote in which the players take turns on the same screen. Each turn draws the other
 * players as buttons, holds the tapped id in sfState and, on submit, files it under the voter's
 * id. The index in sfState moves the turn on; after the last player the counted votes decide
 * between the place guess and the results. A vote has to start with callVote, which clears the
 * index and the earlier votes.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { processVotes, seat } from './group.ts'
import { goScreen } from './screens.ts'
import { sfxBlip } from './sound.ts'
import { renderLocGuessGrid } from './spy-guess.ts'
import { sfState } from './state.ts'
import { showPassPlayResults } from './verdict.ts'

const submit = byId<HTMLButtonElement>('voteSubmitBtn')
/**
 * Holds only while voteIdx is below the number of players, so submitVote compares the two before
 * it draws another turn.
 */
const voter = () => sfState.players[sfState.voteIdx]!

function renderVoteScreen() {
  const { players, voteIdx } = sfState
  sfState.voteSelection = ''
  setText(byId('voterName'), voter().name)
  setText(byId('voteProgress'), `${voteIdx + 1}/${players.length}`)
  // The voter is dropped here, not filtered out beforehand, so n still counts the full list: with
  // the voter at index 1 of three, the buttons get seat(0) and seat(2).
  const options = players.flatMap(({ id, name }, n) => {
    if (id === voter().id) return []
    const option = element('button', 'member', element('span', 'seat', seat(n)), name)
    option.type = 'button'
    option.dataset.id = id
    option.addEventListener('click', () => selectVote(id))
    return [option]
  })
  byId('voteOptions').replaceChildren(...options)
  submit.disabled = true
  goScreen('voteScreen')
}

export function callVote() {
  sfState.voteIdx = 0
  sfState.votes = {}
  renderVoteScreen()
}

function selectVote(id: string) {
  sfState.voteSelection = id
  for (const option of byId('voteOptions').querySelectorAll('button'))
    option.ariaPressed = String(option.dataset.id === id)
  submit.disabled = false
  sfxBlip(900, 0.08)
  pulse('light')
}

function submitVote() {
  if (!sfState.voteSelection) return
  sfState.votes[voter().id] = sfState.voteSelection
  sfxBlip(650, 0.1)
  pulse('light')
  sfState.voteIdx++
  if (sfState.voteIdx < sfState.players.length) return renderVoteScreen()
  sfState.pendingVoteResult = processVotes(sfState)
  if (sfState.pendingVoteResult.spyCaught) renderLocGuessGrid()
  else showPassPlayResults()
}
submit.addEventListener('click', submitVote)
