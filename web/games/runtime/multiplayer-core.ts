/*
 * Gives games one way to read input, whoever it comes from. Keyboard, touch, bot and remote
 * controllers push named actions into a queue, and the game takes them out one at a time with
 * `consume`. A lobby holds the players with their controllers, scores and colours, and destroys
 * the controllers with itself. Everything is published on `window`, so scripts that use it have to
 * run later.
 */
import type { BotDecision, BotOptions, GameController, GameLobby, GamePlayer } from '#core/globals/games.ts'

const PLAYER_COLORS = ['#ec1380', '#3b82f6', '#10b981', '#f59e0b']
const PLAYER_LABELS = ['HOST', 'BOT 1', 'BOT 2', 'BOT 3']

const KEYS: Record<string, string> = {
  ArrowUp: 'up',
  w: 'up',
  W: 'up',
  ArrowDown: 'down',
  s: 'down',
  S: 'down',
  ArrowLeft: 'left',
  a: 'left',
  A: 'left',
  ArrowRight: 'right',
  d: 'right',
  D: 'right',
}

/**
 * Actions come out in the order they went in, one per call, and null means that none is waiting.
 * An action that is an empty string would also read as null.
 */
class Controller implements GameController {
  private queue: string[] = []
  push(action: string) {
    this.queue.push(action)
  }
  consume() {
    return this.queue.shift() || null
  }
  /**
   * Does nothing here, so that a game can tick all its controllers alike; the bot's version
   * overrides it.
   */
  tick(_state?: { now?: number }) {}
  destroy() {
    this.queue = []
  }
}

class KeyboardController extends Controller {
  /**
   * An arrow function held in a field keeps `this` and stays one reference, which
   * `removeEventListener` needs to find it again.
   */
  private readonly press = (event: KeyboardEvent) => {
    // Only the map's own keys count, and others keep their default in the page. Held keys repeat,
    // and each repeated event queues one more action.
    if (!Object.hasOwn(this.keyMap, event.key)) return
    event.preventDefault()
    this.push(this.keyMap[event.key]!)
  }
  private readonly keyMap: Record<string, string>
  constructor(options: { keyMap?: Record<string, string> } = {}) {
    super()
    this.keyMap = options.keyMap ?? KEYS
    window.addEventListener('keydown', this.press)
  }
  override destroy() {
    window.removeEventListener('keydown', this.press)
    super.destroy()
  }
}

class TouchController extends Controller {
  private bound: (() => void)[] = []
  bind(element: Element | null | undefined, action: string) {
    if (!element) return
    // Without its default a touch brings no click after it: one tap is one action.
    const press = (event: Event) => {
      event.preventDefault()
      this.push(action)
    }
    element.addEventListener('click', press)
    // In a passive listener `preventDefault` has no effect, and the click would follow the touch
    // as a second action.
    element.addEventListener('touchstart', press, { passive: false })
    this.bound.push(() => {
      element.removeEventListener('click', press)
      element.removeEventListener('touchstart', press)
    })
  }
  override destroy() {
    // `splice` empties the list while handing it over, so a second call finds nothing left to
    // unbind.
    for (const unbind of this.bound.splice(0)) unbind()
    super.destroy()
  }
}

class BotController extends Controller {
  cooldownMs: number
  private last = 0
  constructor(
    public decide: BotDecision,
    options: BotOptions = {},
  ) {
    super()
    this.cooldownMs = options.cooldownMs || 250
  }
  override tick(state?: { now?: number }) {
    const now = state?.now ?? performance.now()
    // Time is measured from 0 at first, so a clock that starts near zero holds back the first
    // decision until the pause has passed.
    if (now - this.last < this.cooldownMs) return
    // Set before the decision is known: one that yields no action uses up the pause, too.
    this.last = now
    const action = this.decide(state)
    if (action) this.push(action)
  }
}

/**
 * Adds nothing of its own, but its type is what `routeRemoteInput` tests for.
 */
class RemoteController extends Controller {}

class Lobby implements GameLobby {
  players: GamePlayer[] = []

  private add(player: Pick<GamePlayer, 'id' | 'name' | 'kind' | 'controller'>): GamePlayer {
    // Colours repeat after four players: the fifth, at index 4, has the first colour again.
    const color = PLAYER_COLORS[player.kind === 'host' ? 0 : this.players.length % PLAYER_COLORS.length]!
    const added = { ...player, color, score: 0, alive: true, state: {} }
    this.players.push(added)
    return added
  }
  addHost(name: string | undefined, controller: GameController) {
    return this.add({ id: 'host', name: name || 'HOST', kind: 'host', controller })
  }
  addBot(decide: BotDecision, options: BotOptions = {}) {
    // Counts everybody who is there already. After a host the first bot is therefore bot1, and the
    // numbers go on from there.
    const n = this.players.length
    const name = options.name || PLAYER_LABELS[n] || `BOT ${n}`
    return this.add({ id: `bot${n}`, name, kind: 'bot', controller: new BotController(decide, options) })
  }
  addRemote(id: string, name?: string) {
    const controller = new RemoteController()
    return this.add({ id, name: name || `PLAYER ${this.players.length + 1}`, kind: 'remote', controller })
  }
  /**
   * An unknown id, or a player who isn't remote, is passed over silently, so a message can't steer
   * the host or a bot.
   */
  routeRemoteInput(id: string, action: string) {
    const controller = this.players.find(player => player.id === id)?.controller
    if (controller instanceof RemoteController) controller.push(action)
  }
  forEach(each: (player: GamePlayer) => void) {
    for (const player of this.players) each(player)
  }
  host() {
    return this.players.find(player => player.kind === 'host')
  }
  bots() {
    return this.players.filter(player => player.kind === 'bot')
  }
  aliveCount() {
    return this.players.filter(player => player.alive).length
  }
  /**
   * Releases the listeners that controllers hold on the page and empties the list in place; the
   * players' objects themselves stay as they were.
   */
  destroy() {
    for (const player of this.players.splice(0)) player.controller.destroy()
  }
}

window.MultiplayerCore = {
  PLAYER_COLORS,
  PLAYER_LABELS,
  Controller,
  KeyboardController,
  TouchController,
  BotController,
  RemoteController,
  Lobby,
}
