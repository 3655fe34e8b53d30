/*
 * Runs a match from the countdown to the results and tells the duel session how the player fares.
 * startMatch builds the road and the players, and the end of the countdown sets running and starts
 * the frame loop, which moves the run on, draws it and refreshes the scoreboard. What happens in
 * the run comes back through run.happens, where the player's own crash leads to gameOver. Through
 * the callbacks given to versus, the duel can start or end a match too.
 */
import { haptic } from '../kit/app.ts'
import { quality } from '../kit/canvas.ts'
import { countdown } from '../kit/countdown.ts'
import { byId, panels } from '../kit/dom.ts'
import { frameLoop } from '../kit/frame-loop.ts'
import { ownUserId } from '../kit/own-id.ts'
import { hashSeed, mulberry32 } from '../kit/random.ts'
import { bindControls } from './controls.ts'
import { resetHud, updateHud } from './hud.ts'
import { playLobby } from './lobby.ts'
import { botPicker } from './picker.ts'
import { pictures } from './pictures.ts'
import { showBest, showResults } from './results.ts'
import { generateInitialLanes, growRoad, START_LANE } from './road.ts'
import { lineUp } from './roster.ts'
import { animate, type Run } from './run.ts'
import type { Stage } from './scene/stage.ts'
import { humOn, play, startMusic, stopMusic, unlock } from './sound.ts'
import { matchId, versus } from './versus.ts'

const RESULTS_MS = 350
/** The sun comes out whenever so many more lanes are crossed. */
const MILESTONE = 10

export function beginGame(stage: Stage) {
  const screens = panels('lobby', 'gameOver')
  const bots = botPicker(pictures(stage))
  let lobby: ReturnType<typeof lineUp> | undefined
  let running = false
  let results: ReturnType<typeof setTimeout> | undefined

  const run: Run = {
    road: { lanes: [], random: Math.random },
    players: [],
    frameAt: undefined,
    happens: {
      hopped({ kind, state }, dir) {
        // Other players hop through here as well; just the player's own hops sound and are sent.
        if (kind !== 'host') return
        play('hop')
        duel.session.send('hop', { dir, lane: state.lane, col: state.column })
      },
      landed({ kind, state, score }) {
        if (kind !== 'host') return
        duel.session.update(score)
        // The score is passed on at each landing, but only new ground goes further: back from lane
        // 6 to lane 5 and up again changes nothing here.
        if (state.lane - START_LANE <= farthest) return
        farthest = state.lane - START_LANE
        stage.leave(state.lane, state.x)
        // A remainder ends it, so the sun comes out at 10, 20, 30 and so on.
        if (farthest % MILESTONE) return
        stage.shine()
        duel.session.leap()
      },
      crashed(player) {
        stage.burst(player)
        if (player.kind !== 'host') return
        play('crash')
        haptic('heavy')
        duel.session.send('died', {})
        gameOver()
      },
    },
  }
  let farthest = 0

  const duel = versus({
    run,
    running: () => running,
    inLobby: () => screens.isShown('lobby'),
    start: startMatch,
    endAlone: gameOver,
  })

  /** Looks at the player's chicken. */
  function draw(ms: number) {
    // Needs a match that has been set up, as the list of players starts out empty.
    const { state } = run.players[0]!
    return stage.draw(state.lane, state, ms)
  }
  // Stays undefined until the last line of beginGame, so a call of size before that skips the
  // lobby.
  let showLobby: ReturnType<typeof playLobby> | undefined
  let scale = 1
  const picture = quality('busyPerf', finer => {
    scale = finer.scale
    size()
  })
  function size() {
    stage.size(innerWidth, innerHeight, scale)
    if (screens.isShown('lobby')) showLobby?.()
    else draw(0)
  }
  addEventListener('resize', size)
  // A phone takes the surface from pages that it doesn't show.
  byId('scene').addEventListener('webglcontextrestored', size)

  const loop = frameLoop((ms, now) => {
    if (running) {
      picture.frame(now)
      humOn()
      animate(run, now)
    }
    // After the end the loop runs on until the stage reports that nothing moves, so the crash can
    // play out.
    const moves = draw(ms)
    updateHud(run.players)
    if (!running && !moves) loop.stop()
  })

  const counter = countdown({
    layer: byId('countdown'),
    tailMs: 450,
    tick(_, last) {
      play(last ? 'go' : 'count')
      haptic(last ? 'medium' : 'light')
    },
  })

  function startMatch() {
    unlock()
    // A start within 350 ms of the last end would otherwise be covered by the old results.
    clearTimeout(results)
    loop.stop()
    running = false
    // Seeded with the match's id, both pages of a duel draw the same numbers and so lay the same
    // road.
    run.road.random = matchId ? mulberry32(hashSeed(matchId)) : Math.random
    generateInitialLanes(run.road)
    growRoad(run.road, START_LANE)
    lobby?.destroy()
    lobby = lineUp(run, duel.session.active ? { isRight: duel.isRight(ownUserId()) } : undefined, bots.count)
    if (duel.finished) run.players[1]!.alive = false
    farthest = 0
    screens.show()
    document.body.classList.add('in-match')
    resetHud(run.players)
    stage.show(run.road, run.players)
    draw(0)
    counter.start(() => {
      running = true
      run.frameAt = undefined
      startMusic()
      loop.start()
    })
  }

  function gameOver() {
    running = false
    // A match can end during the countdown; its callback would then set running again.
    counter.cancel()
    stopMusic()
    // Arrow keys scroll the results.
    lobby?.destroy()
    document.body.classList.remove('in-match')
    duel.session.finish(run.players[0]!.score)
    results = setTimeout(() => {
      showResults(run)
      screens.show('gameOver')
    }, RESULTS_MS)
  }

  byId('startBtn').addEventListener('click', duel.session.pressStart)
  byId('rematchBtn').addEventListener('click', startMatch)
  byId('lobbyBtn').addEventListener('click', () => {
    screens.show('lobby')
    showLobby?.()
  })
  bindControls(direction => run.players[0]?.controller.push(direction))
  showBest()
  showLobby = playLobby(stage)
}
