import type { GamePlayer, GhostRaceOptions } from '#core/globals/games.ts'
import { element } from '#web/frame/dom.ts'

const DRIVER_AFTER_LOAD_MS = 600

/** Every race loads the game anew. */
export const frameFor = (gameUrl: string, bot = false) => `${gameUrl}?${bot ? 'bot=1&' : ''}_=${Date.now()}`

/** Sound that a game makes without audio or video elements goes on. */
export function muteFrame(frame: HTMLIFrameElement, muted: boolean) {
  try {
    const media = frame.contentDocument?.querySelectorAll<HTMLMediaElement>('audio, video') ?? []
    for (const element of media) element.muted = muted
  } catch {}
}

/** A bot's own copy of the game, with its name and score over it. */
export function botPane(
  bot: GamePlayer,
  gameUrl: string,
  drive: GhostRaceOptions['botDriver'],
  mute: (frame: HTMLIFrameElement) => void,
) {
  const pane = element('div', 'bot-pane')
  pane.dataset.player = bot.id
  const label = element('div', 'bot-label', bot.name)
  label.style.color = bot.color
  const score = element('div', 'bot-score', '0')
  label.append(score)
  const frame = element('iframe')
  frame.title = bot.name
  frame.addEventListener('load', () => {
    setTimeout(() => {
      try {
        if (drive && frame.contentWindow && frame.contentDocument)
          drive(frame.contentWindow, frame.contentDocument, bot.state.skill)
      } catch (error) {
        console.error('Bot driver failed', error)
      }
      mute(frame)
    }, DRIVER_AFTER_LOAD_MS)
  })
  frame.src = frameFor(gameUrl, true)
  pane.append(frame, element('div', 'bot-shade'), label)
  return { pane, score }
}
