// The interface sounds as phrases of tones. Scripts synthesise them where no recorded file plays; the build
// renders the recorded files from the same phrases.

/** Hz. */
const F4 = 349.23
const A4 = 440
const C5 = 523.25
const Cs5 = 554.37
const E5 = 659.25
const G5 = 783.99
const A5 = 880
const C6 = 1046.5
const D6 = 1174.66
const E6 = 1318.51

export interface Phrase {
  form: 'chord' | 'sequence'
  frequencies: number[]
  /** How long a chord lasts, or the time from one tone of a sequence to the next. */
  ms: number
  /** Peak of all tones of a chord together, or of each tone of a sequence. */
  volume: number
  /** Milliseconds from the start of the sound. */
  after?: number
}
const chord = (ms: number, volume: number, ...frequencies: number[]): Phrase => ({
  form: 'chord',
  frequencies,
  ms,
  volume,
})
const sequence = (ms: number, volume: number, ...frequencies: number[]): Phrase => ({
  form: 'sequence',
  frequencies,
  ms,
  volume,
})

export const assets = {
  message: '/sounds/notifications/message-received.wav',
  match: '/sounds/notifications/match-alert.wav',
  notification: '/sounds/notifications/notification.wav',
  sonicLogo: '/sounds/notifications/sonic-logo.wav',
  game_invite: '/sounds/notifications/game-invite.wav',
  giftSparkle: '/sounds/gifts/sparkle.wav',
  giftCrown: '/sounds/gifts/crown.wav',
  giftDiamond: '/sounds/gifts/diamond.wav',
  giftHamper: '/sounds/gifts/hamper.wav',
} as const
export type Asset = keyof typeof assets

export interface InterfaceSound {
  /** How the console names it. */
  name: string
  phrases: Phrase[]
  asset?: Asset
  /** Volume of the recorded file. */
  volume?: number
  /** The recorded file fades in. */
  faded?: boolean
}

const gift = (asset: Asset, ...phrases: Phrase[]): InterfaceSound => ({
  name: 'gift sound',
  asset,
  volume: 0.65,
  faded: true,
  phrases,
})

export const sounds = {
  success: { name: 'success sound', phrases: [chord(300, 0.15, C5, E5, G5)] },
  notification: {
    name: 'notification sound',
    asset: 'notification',
    volume: 0.9,
    phrases: [chord(150, 0.12, 660)],
  },
  error: { name: 'error sound', phrases: [chord(400, 0.1, A4, F4)] },
  processing: { name: 'processing sound', phrases: [chord(200, 0.08, Cs5)] },
  message: {
    name: 'message received sound',
    asset: 'message',
    volume: 0.9,
    phrases: [sequence(60, 0.12, E5, G5)],
  },
  match: {
    name: 'match alert sound',
    asset: 'match',
    volume: 0.95,
    phrases: [sequence(80, 0.14, C5, E5, G5)],
  },
  gameInvite: {
    name: 'game invite sound',
    asset: 'game_invite',
    volume: 0.85,
    phrases: [sequence(90, 0.12, A5, D6)],
  },
  sonicLogo: {
    name: 'sonic logo',
    asset: 'sonicLogo',
    volume: 0.9,
    phrases: [sequence(60, 0.12, C5, E5, G5, C6)],
  },
  giftPreview: {
    name: 'gift preview sound',
    asset: 'giftSparkle',
    volume: 0.08,
    faded: true,
    phrases: [sequence(55, 0.035, C6, E6)],
  },
} satisfies Record<string, InterfaceSound>

export const giftSounds = {
  sparkle: gift('giftSparkle', sequence(80, 0.1, G5, C6)),
  crown: gift('giftCrown', sequence(70, 0.12, E5, G5, C6)),
  diamond: gift('giftDiamond', chord(200, 0.1, C5, E5, G5), { ...chord(250, 0.12, C6), after: 150 }),
  hamper: gift('giftHamper', sequence(80, 0.14, C5, E5, G5, C6), {
    ...chord(400, 0.08, C5, E5, G5, C6),
    after: 400,
  }),
}
