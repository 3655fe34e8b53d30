import type {
  GameId,
  GameRoom,
  MatchBlockedEvent,
  MatchEvent,
  MatchFinishEvent,
  MatchInputEvent,
  MatchLostEvent,
  MatchPeerProfile,
  MatchRef,
  MatchScoreEvent,
  MatchScoreMeta,
} from '#core/records/games.ts'

export interface GameCatalogEntry {
  readonly id: GameId
  readonly name: string
  /** The name that is shown where a game is known by its id only. */
  readonly label: string
  readonly emoji: string
  /** Background of the game's tile. */
  readonly gradient: string
  readonly category:
    | 'Puzzle'
    | 'Action'
    | 'Arcade'
    | 'Shooter'
    | 'Head-to-head'
    | 'Social'
    | 'Racing'
    | 'Casual'
    | 'Strategy'
  readonly mode: 'solo' | '1v1' | 'group'
  readonly durationMin: number
  /** Offered wherever somebody is challenged. */
  readonly duel?: boolean
  /** Address of the game's page. */
  readonly route: string
  readonly webHub: boolean
  /** Inline vector image, 64 by 64. */
  readonly iconSvg: string
  /** Several people can play together after typing a room's code. */
  readonly rooms?: boolean
  readonly title?: string
  readonly tagline?: string
  readonly desc?: string
  readonly icon?: string
  readonly depth?: 'Light' | 'Medium' | 'Deep'
  readonly depthColor?: 'light' | 'medium' | 'deep'
  readonly meta?: { readonly players: string; readonly duration: string; readonly prompts: string }
  readonly samplePrompt?: string
  readonly type?: 'action' | 'challenge'
}

export interface GamesCatalogModule {
  all(): GameCatalogEntry[]
  /** Rows that can be a challenge, the quickest first. */
  duel(): GameCatalogEntry[]
  get(id: string): GameCatalogEntry | null
  byCategory(category: string): GameCatalogEntry[]
  byMode(mode: string): GameCatalogEntry[]
  webHub(): GameCatalogEntry[]
  ids(): GameId[]
  label(id: string): string
}

/** A page's part in one match. Sends are dropped silently while there is no connection. */
export interface MatchLink {
  readonly matchId: string
  /** This side has a connection. */
  readonly isUp: boolean
  join(): void
  leave(): void
  sendScore(score: number, meta?: MatchScoreMeta | null): void
  sendInput(action: string, payload?: unknown): void
  sendFinish(score: number, meta?: MatchScoreMeta | null): void
  onPeerJoined(hear: (event: MatchPeerProfile) => void): void
  onPeerLeft(hear: (event: MatchEvent) => void): void
  onPeerScore(hear: (event: MatchScoreEvent) => void): void
  onPeerInput(hear: (event: MatchInputEvent) => void): void
  onPeerFinish(hear: (event: MatchFinishEvent) => void): void
  onPeerDisconnected(hear: (event: MatchLostEvent) => void): void
  onBlocked(hear: (event: MatchBlockedEvent) => void): void
  /** Asked whether they want to play, the other one has said no. */
  onDeclined(hear: (event: MatchRef) => void): void
  onPeerPing(hear: (event: MatchEvent) => void): void
  /** The backend has settled the match. */
  onEnded(hear: (event: MatchRef) => void): void
  /** This side's own connection is lost (false), or back. */
  onConnection(hear: (isUp: boolean) => void): void
}

export interface MultiplayerLinkModule {
  /** The link for the page's `match` query; null without one. */
  fromUrl(): MatchLink | null
  MultiplayerLink: new (matchId: string) => MatchLink
}

/** Where somebody stands in the picture of a result, in page pixels from its top left corner. */
export interface ScorePlace {
  /** Middle of the face, and its diameter. */
  x: number
  y: number
  size: number
  /** Middle and height of the figure, where the picture has one; white without a colour. */
  figure?: { x: number; y: number; size: number; colour?: string }
}
/**
 * Draws scores as a thing of the game (a house with a floor for each line) and says where faces and figures go.
 * Alone there is one score; in a match the own one comes first.
 */
export type DrawScores = (
  surface: CanvasRenderingContext2D,
  width: number,
  height: number,
  scores: number[],
) => ScorePlace[]
export interface GameDress {
  /** What the scores count: "LINES". */
  unit?: string
  drawScores?: DrawScores
}

export interface MultiplayerOverlayModule {
  /** True once the page has been parsed and its address names a match. */
  isActive(): boolean
  matchId(): string | null
  getLink(): MatchLink | null
  update(score: number, meta?: MatchScoreMeta | null): void
  /** For games in which each page knows both scores: shows them at once. While the other one is away, the backend is told. */
  showScores(own: number, theirs: number): void
  /** Ends this player's run; the overlay then waits for the other one and shows the result. */
  finish(score?: number | null, meta?: MatchScoreMeta | null): void
  /** What this game needs to go on with the same run when its page is loaded anew: without it the run ends there. */
  keep(state: unknown): void
  /** What was kept of the run that this page goes on with. Check it: it comes from storage. */
  kept(): unknown
  /** How this game shows scores and results. */
  dress(dress: GameDress): void
  setPeerName(name: string): void
  setPeerProfile(profile: MatchPeerProfile): void
  getPeerProfile(): { name: string; avatar_url: string; secure_id: string; user_id: number }
  onReady(then: () => void): void
  isPeerJoined(): boolean
  readyUp(): void
  onBothReady(then: () => void): void
  isBothReady(): boolean
  /** This side has no connection. */
  isCutOff(): boolean
  /** The match was decided while this player's run went on, since one of the two stayed away: the game ends it. */
  onOver(then: (hasWon: boolean) => void): void
}

export interface MultiplayerRoomModule {
  create(game: string, maxPlayers?: number): Promise<GameRoom>
  join(code?: string): Promise<GameRoom>
  refresh(roomId: GameRoom['room_id']): Promise<GameRoom>
  start(roomId: GameRoom['room_id']): Promise<GameRoom>
  leave(roomId: GameRoom['room_id']): Promise<unknown>
  link(roomId: GameRoom['room_id']): MatchLink
}

/** Where a player's moves come from: keys, buttons, a bot, another phone. */
export interface GameController {
  push(action: string): void
  /** The oldest waiting action, or null. */
  consume(): string | null
  tick(state?: { now?: number }): void
  destroy(): void
}
export type BotDecision = (state?: { now?: number }) => string | null | undefined
export interface BotOptions {
  name?: string
  cooldownMs?: number
}
export interface BotGameController extends GameController {
  decide: BotDecision
  cooldownMs: number
}
export interface GamePlayer {
  readonly id: string
  name: string
  color: string
  readonly kind: 'host' | 'bot' | 'remote'
  readonly controller: GameController
  score: number
  alive: boolean
  // biome-ignore lint/suspicious/noExplicitAny: the game keeps what it likes here
  state: Record<string, any>
}
export interface GameLobby {
  players: GamePlayer[]
  addHost(name: string | undefined, controller: GameController): GamePlayer
  addBot(decide: BotDecision, options?: BotOptions): GamePlayer
  addRemote(id: string, name?: string): GamePlayer
  routeRemoteInput(id: string, action: string): void
  forEach(each: (player: GamePlayer) => void): void
  host(): GamePlayer | undefined
  bots(): GamePlayer[]
  aliveCount(): number
  destroy(): void
}
export interface MultiplayerCoreModule {
  PLAYER_COLORS: readonly string[]
  PLAYER_LABELS: readonly string[]
  Controller: new () => GameController
  KeyboardController: new (options?: { keyMap?: Record<string, string> }) => GameController
  TouchController: new () => GameController & {
    bind(element: Element | null | undefined, action: string): void
  }
  BotController: new (decide: BotDecision, options?: BotOptions) => BotGameController
  RemoteController: new () => GameController
  Lobby: new () => GameLobby
}

export type Waveform = 'sine' | 'square' | 'sawtooth' | 'triangle'
export interface GameMusicConfig {
  /** Beats a minute. */
  bpm?: number
  /** Root of each bar's chord, as MIDI note numbers. */
  roots: number[]
  /** Semitones above the root. */
  arpNotes?: number[]
}
export interface EngineHum {
  /** Hz and volume; call it once a frame. */
  update(freq: number, vol: number): void
  stop(): void
}
export interface GameAudioEngine {
  installUnlock(): void
  /** Call it inside a tap: a phone lets sound begin nowhere else. */
  unlock(): void
  /** Hz, seconds. The tone slides for its whole length, or for `slideDur`. */
  beep(freq: number, dur: number, type?: Waveform, vol?: number, slideTo?: number, slideDur?: number): void
  noise(dur: number, vol?: number, cutoff?: number): void
  chord(freqs: number[], dur: number, type?: Waveform, vol?: number): void
  startMusic(config?: GameMusicConfig): void
  stopMusic(): void
  createEngine(): EngineHum
  setMuted(muted: unknown): void
  isMuted(): boolean
  isUnlocked(): boolean
  /** Null until the first tap. */
  readonly context: AudioContext | null
}
export interface GameAudioModule {
  create(options?: { storageKey?: string }): GameAudioEngine
  icons: { soundOn: string; soundOff: string }
}

export interface GamePerfOptions {
  storageKey?: string
  levels?: number
  apply?: (level: number) => void
  windowMs?: number
  downFps?: number
  upFps?: number
  downWindows?: number
  upWindows?: number
}
export interface GamePerfGovernor {
  /** Once for each drawn frame of a run, with the frame's time. */
  frame(ts: number): void
  reset(): void
  readonly level: number
  readonly fps: number
}
export interface GamePerfModule {
  create(options?: GamePerfOptions): GamePerfGovernor
}

export interface BotSkill {
  /** Points a second. */
  rate?: number
  [more: string]: unknown
}
export interface GhostRaceOptions {
  gameUrl: string
  storageKey?: string
  /** Makes the game in a bot's frame play itself. */
  botDriver?: (frame: Window, page: Document, skill: BotSkill) => void
  botSkill?: BotSkill[]
  /** Seconds. */
  defaultDuration?: number
}
export interface GhostRaceModule {
  init(options: GhostRaceOptions): void
}

export type GameLanguage = 'en' | 'vi'
/** The texts of a game that speaks several languages; the device remembers which. */
export interface GameTexts<Key extends string = string> {
  t(key: Key): string
  /** Fills every element below the root that names its text in `data-i18n` or, with markup, `data-i18n-html`. */
  applyStatic(root: ParentNode): void
  lang(): GameLanguage
  setLang(code: GameLanguage): void
}

export interface ZerevizLocation {
  /** The same in every language, like those of the questions. */
  readonly id: string
  readonly emoji: string
  readonly name: string
  /** Eight people whom one may be there. */
  readonly roles: readonly string[]
}
export interface ZerevizQuestion {
  readonly id: string
  readonly text: string
}
export interface ZerevizTexts extends GameTexts {
  getLocations(): readonly ZerevizLocation[]
  getQuestions(): readonly ZerevizQuestion[]
}

/** From a game page to the app that shows it in a frame. */
export type GameToAppMessage =
  | { type: 'haptic'; style: 'light' | 'medium' | 'heavy' }
  | { type: 'haptic'; kind: 'notification'; style: 'success' | 'warning' | 'error' }
  | { type: 'navigate'; target: 'games' }
  | { type: 'navigate'; target: 'chat'; profile_secure_id: string }
  | { type: 'mute-state'; muted: boolean }
  /** A run is on: nothing may cover it. */
  | { type: 'playing'; playing: boolean }
  /** The own run has ended: whoever leaves gives nothing up. Or the result was seen, and its reader goes on. */
  | { type: 'match'; is: 'finished' | 'settled' }
/**
 * From the app to the game page in its frame. Whether a game is silent now, its sound button (`muteBtn`, `sndBtn`) says
 * in `data-muted`; pages without that attribute show 🔇.
 */
export type AppToGameMessage = { type: 'mute-toggle'; muted: boolean } | { type: 'audio-unlock' }

declare global {
  interface Window {
    GamesCatalog?: GamesCatalogModule
    MultiplayerLink?: MultiplayerLinkModule
    MultiplayerOverlay?: MultiplayerOverlayModule
    MultiplayerRoom?: MultiplayerRoomModule
    MultiplayerCore?: MultiplayerCoreModule
    GameAudio?: GameAudioModule
    GamePerf?: GamePerfModule
    GhostRace?: GhostRaceModule
    ZerevizI18n?: ZerevizTexts
  }
}
