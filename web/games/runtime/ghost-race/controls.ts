/*
 * Connects the lobby, score and mute buttons to the actions of a race. The two pickers write the
 * chosen number of bots and length into local variables, which are read when a race is started.
 * Score input is checked here, so `submit` receives only whole numbers from zero up. The mute
 * state stays with the caller and is asked for each time it is shown.
 */
import { palette } from '#core/look/tokens.ts'
import { element } from '#web/frame/dom.ts'

interface Actions {
  /** Length that is chosen at first. */
  seconds: number
  start: (bots: number, seconds: number) => void
  submit: (score: number) => void
  toLobby: () => void
  muted: () => boolean
  toggleMute: () => void
}

const DURATIONS: [seconds: number, label: string][] = [
  [60, '1 MINUTE'],
  [90, '1.5 MINUTES'],
  [120, '2 MINUTES'],
  [180, '3 MINUTES'],
]

const byId = (id: string) => document.getElementById(id)!

/** A row of buttons of which one is marked. */
function picker(
  id: string,
  chosen: number,
  options: [value: number, ...lines: string[]][],
  pick: (value: number) => void,
) {
  const buttons = options.map(([value, ...lines]) => {
    const button = element('button', '', ...lines.map(line => element('span', '', line)))
    button.type = 'button'
    button.addEventListener('click', () => {
      pick(value)
      mark(value)
    })
    return { value, button }
  })
  // Sets the class and the pressed state on all the buttons, so that marking one also unmarks the
  // one before.
  const mark = (value: number) => {
    for (const option of buttons) {
      option.button.classList.toggle('selected', option.value === value)
      option.button.ariaPressed = String(option.value === value)
    }
  }
  // A value without a button marks none: a default length of 45 seconds leaves the row unmarked,
  // yet a race would still last 45 seconds.
  mark(chosen)
  byId(id).replaceChildren(...buttons.map(({ button }) => button))
}

export function controls(actions: Actions) {
  let bots = 1
  let { seconds } = actions
  // The value 0 stands for a race alone and shows a person; the labels read 0 BOTS, 1 BOT, 2 BOTS.
  const botOptions = [0, 1, 2, 3].map((n): [number, string, string] => [
    n,
    n ? '🤖'.repeat(n) : '👤',
    `${n} BOT${n === 1 ? '' : 'S'}`,
  ])
  picker('botPicker', bots, botOptions, value => {
    bots = value
  })
  picker('durPicker', seconds, DURATIONS, value => {
    seconds = value
  })

  // Reads both choices at the click, so a rematch repeats the last ones picked.
  const start = () => actions.start(bots, seconds)
  byId('startBtn').addEventListener('click', start)
  byId('rematchBtn').addEventListener('click', start)
  byId('lobbyBtn').addEventListener('click', actions.toLobby)

  const field = byId('hostScore') as HTMLInputElement
  const submit = () => {
    const score = Number.parseInt(field.value, 10)
    // An empty or wordy field parses to NaN, which fails this comparison just as a negative number
    // does. The border then signals the error for 600 ms.
    if (score >= 0) return actions.submit(score)
    field.style.borderColor = palette.error
    setTimeout(() => {
      field.style.borderColor = ''
    }, 600)
  }
  byId('submitScoreBtn').addEventListener('click', submit)
  field.addEventListener('keydown', event => event.key === 'Enter' && submit())

  // Unlike the other elements, this button may be absent from the page; the lookup therefore isn't
  // asserted.
  const mute = document.getElementById('muteBtn')
  const showMute = () => {
    if (mute) mute.textContent = actions.muted() ? '🔇' : '🔊'
  }
  mute?.addEventListener('click', () => {
    actions.toggleMute()
    showMute()
  })
  showMute()
}
