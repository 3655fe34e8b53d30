import { readClaims } from '#core/page/token-clock.ts'
import type { MatchPeerProfile } from '#core/records/games.ts'
import { storedToken } from '#web/session/tokens.ts'
import { byId } from '../kit/dom.ts'
import { duelSession } from '../kit/duel.ts'
import { num } from '../kit/numbers.ts'
import { pace } from '../kit/pace.ts'
import { type Game, localPlayer, refill } from './game.ts'
import { drawMachines } from './machine.ts'
import { GUEST_SPAWN, isFood, LAYOUT, type Spot } from './maze.ts'
import { isStopped } from './move.ts'
import { makePlayer } from './player.ts'
import { applySnap, type Mirror, type News, netLerp, SNAP_MS, takeSnapshot, tileIndex } from './snapshot.ts'

const STRIP_MS = 2000
/** Pellets that got lost on the way are told again. */
const ALL_EATEN_MS = 2000
const KEEP_MS = 500
const FINAL_MS = 1000
/** The host's word that it has finished can overtake the last picture of the maze. */
const LAST_PICTURE_MS = 1200
const NAME_LENGTH = 16
/** Who comes into a round that is on gets ready first; no ghost touches them meanwhile. */
const ARRIVAL_SECS = 3
/** Gold and magenta, as deep as white figures on them need it. */
const LIGHTS = ['#c87d08', '#d9116a']

interface Options {
  game: Game
  inLobby: () => boolean
  /** Begins the run. */
  start: () => void
  /** The round is over on this page: shows the result. */
  end: () => void
  /** On the guest's page: what can be seen and heard of a snapshot. */
  told: (news: News) => void
}

/** Only this claim: without a readable number this side counts as host. */
function ownId(): number {
  const uid = readClaims(storedToken())?.uid
  return typeof uid === 'number' ? uid : 0
}

/** The host's page runs the maze for both; the guest's page sends its steering and shows what it is told. */
export function versus({ game, inLobby, start, end, told }: Options) {
  let isHost = true
  let peerName = 'Opponent'
  let known = false
  let eaten: number[] = []
  let mirror: Mirror = { seq: 0 }
  let finals: ReturnType<typeof setInterval> | undefined
  let peerFinished = false
  const [snapDue, dirDue, stripDue, allDue, keepDue] = [
    pace(SNAP_MS),
    pace(SNAP_MS),
    pace(STRIP_MS),
    pace(ALL_EATEN_MS),
    pace(KEEP_MS),
  ]

  const running = () => game.mode === 'ready' || game.mode === 'play'

  function share(asHost: boolean) {
    isHost = asHost
    game.localIdx = isHost ? 0 : 1
    game.duel = { names: isHost ? ['', peerName] : [peerName, ''] }
    for (const player of game.players) player.name = game.duel.names[player.idx]!
    // The strip takes the colour of one's own disc.
    document.documentElement.style.setProperty('--game-light', LIGHTS[game.localIdx]!)
  }
  /** The lower id is the host; the first meeting decides. */
  function elect({ user_id, display_name }: MatchPeerProfile) {
    if (known) return
    known = true
    if (display_name) peerName = String(display_name).slice(0, NAME_LENGTH)
    const [own, theirs] = [ownId(), num(user_id)]
    share(!own || !theirs || own < theirs)
    // Whoever has begun without the other: the maze is the host's, and the ghosts have met a disc that nobody steered.
    if (!isHost) refill(game)
    else if (running()) game.players[1] = { ...makePlayer(GUEST_SPAWN, 1, peerName), respawnT: ARRIVAL_SECS }
  }

  const allEaten = () =>
    LAYOUT.flatMap((row, r) =>
      [...row].flatMap((code, c) =>
        isFood(Number(code)) && !isFood(game.grid[r]![c]!) ? [tileIndex({ r, c })] : [],
      ),
    )
  function sendSnap() {
    session.send('pc_snap', takeSnapshot(game, ++mirror.seq, allDue() ? allEaten() : eaten))
    eaten = []
  }

  const session = duelSession({
    inLobby,
    start,
    startButton: byId<HTMLButtonElement>('startBtn'),
    dress: { unit: 'POINTS', drawScores: drawMachines },
    firstMoves: ['pc_dir', 'pc_snap'],
    walkover: { running, lost: end },
    adopted(link, overlay) {
      byId('lobbySub').textContent = 'Waiting for your opponent to join…'
      // "Start anyway": the other one can still come in.
      overlay.onReady(() => {
        if (overlay.isPeerJoined()) return
        share(true)
        start()
      })
      link.onPeerJoined(profile => {
        elect(profile)
        allDue.reset()
        if (inLobby()) session.pressStart()
        else overlay.readyUp()
      })
      link.onPeerInput(({ action, payload }) => {
        if (action === 'pc_dir' && isHost) {
          const wanted = { dr: Math.sign(num(payload?.dr)), dc: Math.sign(num(payload?.dc)) }
          const guest = game.players[1]
          if (guest && !isStopped(wanted) && !(wanted.dr && wanted.dc)) guest.queuedDir = wanted
        }
        if (action !== 'pc_snap' || isHost) return
        const news = applySnap(game, mirror, payload ?? {}, performance.now())
        if (!running()) return
        told(news)
        if (news.isOver) end()
      })
      link.onPeerFinish(() => {
        peerFinished = true
        clearInterval(finals)
        if (!isHost && running()) setTimeout(() => running() && end(), LAST_PICTURE_MS)
      })
    },
  })

  return {
    session,
    get peerName() {
      return peerName
    },
    /** The maze is moved by the other page. */
    get isGuest() {
      return session.active && !isHost
    },
    /** A new maze, or the one that an earlier page of this match has left behind. */
    begin() {
      eaten = []
      mirror = { seq: 0 }
      for (const due of [snapDue, dirDue, stripDue, allDue, keepDue]) due.reset()
      const now = performance.now()
      applySnap(game, mirror, Object(session.kept()), now)
      netLerp(game, mirror, now)
    },
    ate(tile: Spot) {
      if (session.active && isHost) eaten.push(tileIndex(tile))
    },
    /** Once for each frame of play. */
    tick() {
      if (!session.active) return
      const me = localPlayer(game)
      if (isHost) {
        if (snapDue()) sendSnap()
      } else {
        // Said again and again, since any of it can get lost.
        if (me.queuedDir && dirDue()) session.send('pc_dir', me.queuedDir)
        netLerp(game, mirror, performance.now())
      }
      const other = game.players.find(player => player !== me)
      session.showScores(me.score, other?.score ?? 0)
      if (keepDue()) session.keep(takeSnapshot(game, mirror.seq, allEaten()))
      if (!stripDue()) return
      const progress = game.pelletsEaten / Math.max(1, game.pelletsTotal)
      session.update(me.score, { level: 1, lives: me.lives, progress })
    },
    /** Tells the result. The host shows the last picture of the maze until the guest has finished, too. */
    finish() {
      if (isHost) {
        sendSnap()
        if (!peerFinished) finals ??= setInterval(sendSnap, FINAL_MS)
      }
      session.finish(localPlayer(game).score)
    },
  }
}
