/*
 * Runs a timed race between a person, who plays in the host frame, and bots, whose scores are made
 * up by a timer and not read from their games. `init` wires the controls; `start` builds a new
 * roster and its panes, `tick` adds points and redraws each second, and `end` asks the person for
 * their score. Submitting it ranks everybody. The roster, the timer, the time left and the mute
 * state are shared by these steps through the closure.
 */
import type { BotSkill, GhostRaceOptions } from '#core/globals/games.ts'
import { gameKeys } from '#core/storage/games.ts'
import { keepMuted, readMuted } from './audio/muted.ts'
import { controls } from './ghost-race/controls.ts'
import { botPane, frameFor, muteFrame } from './ghost-race/frames.ts'
import { drawResults, drawScoreboard } from './ghost-race/scoreboard.ts'

const MUTE_AFTER_START_MS = 1500
const DEFAULT_SKILLS: BotSkill[] = [{ rate: 90 }, { rate: 110 }, { rate: 130 }]

const byId = (id: string) => document.getElementById(id)!
const show = (id: string, shown: boolean) => byId(id).classList.toggle('hidden', !shown)

function init(options: GhostRaceOptions) {
  const core = window.MultiplayerCore
  if (!core) return
  const storageKey = options.storageKey || gameKeys.raceMuted
  const drive = typeof options.botDriver === 'function' ? options.botDriver : undefined
  const skills = options.botSkill?.length ? options.botSkill : DEFAULT_SKILLS

  let muted = readMuted(storageKey)
  let roster = new core.Lobby()
  let timer: ReturnType<typeof setInterval> | undefined
  let timeLeft = 0
  // The score elements in the bot panes by player id. `start` fills it for each bot of the roster,
  // which is why `tick` can rely on finding one.
  const scores = new Map<string, HTMLElement>()

  const muteAll = () => {
    for (const frame of byId('stage').querySelectorAll('iframe')) muteFrame(frame, muted)
  }

  // Serves the first race and a rematch alike, so whatever the last race left behind is replaced
  // here: panels, players, panes, score elements and the interval.
  function start(bots: number, seconds: number) {
    for (const panel of ['lobby', 'gameOver', 'scoreInput']) show(panel, false)
    roster.destroy()
    roster = new core!.Lobby()
    roster.addHost('YOU', new core!.Controller())
    for (let n = 1; n <= bots; n++) {
      // Bots beyond the list share its last skill: with one skill given, bot 2 finds nothing at
      // index 1 and takes index 0.
      const skill = skills[n - 1] ?? skills.at(-1)!
      // The decision is a stub, since this bot's points come from `tick` and not from queued
      // actions.
      const bot = roster.addBot(() => null, { name: `BOT ${n}`, cooldownMs: 500 })
      bot.state = { rate: skill.rate || 100, skill }
    }

    ;(byId('hostFrame') as HTMLIFrameElement).src = frameFor(options.gameUrl)
    byId('botsPane').replaceChildren()
    scores.clear()
    for (const bot of roster.bots()) {
      // The callback reads `muted` when the pane calls it, so a toggle made while the frame loads
      // still counts.
      const { pane, score } = botPane(bot, options.gameUrl, drive, frame => muteFrame(frame, muted))
      scores.set(bot.id, score)
      byId('botsPane').append(pane)
    }
    show('stage', true)
    byId('stage').classList.toggle('has-bots', bots > 0)
    byId('scoreboard').classList.add('visible')
    timeLeft = seconds
    drawScoreboard(roster.players, timeLeft)
    // Without this a second start during a race would leave two intervals counting down the same
    // time.
    clearInterval(timer)
    timer = setInterval(tick, 1000)
    // Media elements exist only once a game has loaded, so muting waits. This pass also reaches
    // the host frame, which has no load handler here.
    setTimeout(muteAll, MUTE_AFTER_START_MS)
  }

  function tick() {
    timeLeft--
    for (const bot of roster.bots()) {
      // The factor runs from 0.65 to 1.35, so a rate of 100 earns between 65 and 135 points a
      // second.
      bot.score += Math.round(bot.state.rate * (1 + Math.random() * 0.7 - 0.35))
      scores.get(bot.id)!.textContent = String(bot.score)
    }
    drawScoreboard(roster.players, timeLeft)
    if (timeLeft <= 0) end()
  }

  function end() {
    clearInterval(timer)
    const field = byId('hostScore') as HTMLInputElement
    show('scoreInput', true)
    field.value = ''
    setTimeout(() => field.focus(), 100)
  }

  controls({
    seconds: options.defaultDuration || 90,
    start,
    submit(score) {
      // The score must be on the host before the results are drawn, because the ranking sorts by
      // it.
      roster.host()!.score = score
      show('scoreInput', false)
      drawResults(roster.players)
      show('gameOver', true)
    },
    toLobby() {
      show('gameOver', false)
      show('lobby', true)
      show('stage', false)
      ;(byId('hostFrame') as HTMLIFrameElement).src = 'about:blank'
      // Removing the panes, like blanking the host frame above, ends the games that run in them.
      byId('botsPane').replaceChildren()
      byId('scoreboard').classList.remove('visible')
    },
    muted: () => muted,
    toggleMute() {
      muted = !muted
      keepMuted(storageKey, muted)
      muteAll()
    },
  })
}

window.GhostRace = { init }
