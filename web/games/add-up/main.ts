/*
 * Runs the matches of the page, against bots or, with `duel`, against a remote player. Swipes and
 * buttons push into the own controller; the loop ticks the controllers, takes a move from each and
 * hands it to `playMove`, which changes the state, draws and may end the match. `startMatch`
 * replaces roster, players and columns together, and starts the loop only after them. Results
 * follow a short pause after the loop has stopped.
 */
import '../kit/page.css'
import './style.css'
import { haptic } from '../kit/app.ts'
import { fillRoom } from '../kit/board-size.ts'
import { byId, panels } from '../kit/dom.ts'
import { leap } from '../kit/motion.ts'
import { botPickMove } from './bot.ts'
import { buildColumns, type Column, faceOf } from './columns.ts'
import { attachSwipe, wireButtons } from './controls.ts'
import { playLobby } from './lobby.ts'
import { moveLoop } from './move-loop.ts'
import { applyMove, type Player, spawnPlayer } from './players.ts'
import { showOpenResults, showResults } from './results.ts'
import { show } from './show.ts'
import { play, playMerge } from './sound.ts'
import { versus } from './versus.ts'
import { offerWays } from './ways.ts'

/** Page pixels before the board is enlarged to fill its room. */
const CELL = 84
const BOT_PACE_MS = 240
const RESULTS_AFTER_MS = 350
/** A match begins by itself. */
const DUEL_START_MS = 250
/** From this tile on, the score leaps. */
const GREAT = 256

const kit = window.MultiplayerCore!
const screens = panels('lobby', 'gameOver')
let roster = new kit.Lobby()
let players: Player[] = []
let columns = new Map<Player, Column>()
let results: ReturnType<typeof setTimeout> | undefined

const you = () => players[0]
/**
 * An element can stand in one place only, so the opponent has one face for the column (0) and one
 * for the results (1).
 */
const faces = (player: Player, n: 0 | 1) => (player.kind === 'remote' ? duel!.faces[n] : faceOf(player))

const duel = versus({
  you,
  // Wrapped in a function, as `loop` is declared below and reading it now would throw.
  running: () => loop.running,
  end: endMatch,
  changed(peer) {
    columns.get(peer)?.draw()
    // The own result was ahead of it.
    if (screens.isShown('gameOver')) showStandings()
  },
})

const loop = moveLoop(BOT_PACE_MS, now => {
  let hasMoved = false
  for (const player of players) {
    // Whoever is up first may have ended the match.
    if (!loop.running) return false
    if (!player.alive || player.state.gameOver) continue
    player.controller.tick({ now })
    const move = player.controller.consume()
    if (!move) continue
    playMove(player, move)
    // Counts a move that the board refuses, too; the next frame then merely comes without the
    // bots' pause.
    hasMoved = true
  }
  return hasMoved
})

function addBot() {
  // The callback reads `bot` when a move is asked for; before `spawnPlayer` has returned, that
  // would throw.
  const bot: Player = spawnPlayer(
    roster.addBot(() => botPickMove(bot.state.cells), { cooldownMs: BOT_PACE_MS }),
  )
  return bot
}

function startMatch() {
  clearTimeout(results)
  screens.show()
  roster.destroy()
  roster = new kit.Lobby()
  const bots = Number(document.querySelector<HTMLInputElement>('#botPicker :checked')!.value)
  // The own player comes first: `you` and `buildColumns` go by the place.
  players = [spawnPlayer(roster.addHost('YOU', new kit.KeyboardController()))]
  if (duel) players.push(duel.start(roster))
  else for (let n = 0; n < bots; n++) players.push(addBot())
  columns = buildColumns(players, player => faces(player, 0))
  show.begin()
  loop.start()
}

function playMove(player: Player, move: string) {
  const slid = applyMove(player, move)
  if (!slid) return
  const { won, gameOver } = player.state
  const column = columns.get(player)!
  if (player !== you()) return column.draw()

  if (slid.scoreDelta) playMerge(slid.newMax)
  else play('move')
  if (won) play('win')
  if (gameOver) play('over')
  if (slid.scoreDelta || gameOver) haptic(won || gameOver ? 'heavy' : 'light')
  // A bot's end never gets here. In a duel a won board doesn't end the match at this point, though
  // it takes no more moves.
  if (gameOver || (won && !duel)) endMatch()
  column.draw()
  show.merged(player.state.cells, slid.newMax)
  if (slid.newMax >= GREAT) leap(column.score)
  duel?.moved()
}

function showStandings() {
  const isOpen = !!duel && !duel.match.outcome
  const fill = isOpen ? showOpenResults : showResults
  fill(players, player => faces(player, 1))
  if (duel) offerWays(duel.match)
  if (!isOpen) show.end()
}

function endMatch() {
  loop.stop()
  // Arrow keys belong to the page again.
  you()!.controller.destroy()
  duel?.finish()
  results = setTimeout(() => {
    showStandings()
    screens.show('gameOver')
  }, RESULTS_AFTER_MS)
}

const push = (move: string) => {
  // Before the first match there is no own player to push to.
  if (!loop.running) return
  you()!.controller.push(move)
  loop.wake()
}
fillRoom(byId('boardRoom'), { width: 4 * CELL, height: 4 * CELL, unit: CELL }, () => {})
attachSwipe(() => loop.running, push)
wireButtons(push)
// The frame runs after all listeners of the key event, so the controller may hear the key later
// than this one does.
addEventListener('keydown', loop.wake)
for (const id of ['startBtn', 'rematchBtn']) byId(id).addEventListener('click', startMatch)
byId('lobbyBtn').addEventListener('click', () => screens.show('lobby'))
// In a frame, up to three small boards cost little without their animations.
document.documentElement.classList.toggle('embedded', window.parent !== window)
if (duel) {
  document.documentElement.classList.add('is-duel')
  screens.show()
  setTimeout(startMatch, DUEL_START_MS)
} else playLobby()
