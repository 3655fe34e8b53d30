/*
 * Turns a seed and a few profile facts into a fixed appearance, and that appearance plus a photo
 * number into the setting, clothes and pose of one photo. looksOf comes first, because sceneOf
 * chooses clothes and colours against the skin, covering and age it found. Both draw from a seeded
 * picker whose state moves on with each draw, so the order of draws is part of the result: adding,
 * dropping or moving one changes what is drawn after it.
 */
import { type ClothesName, clothes } from './clothes.ts'
import { CLOTHES, distance, HAIR, SKINS } from './colours.ts'
import { type CutName, overEars } from './hair.ts'
import { type SettingName, settings } from './settings.ts'

/** What stays the same in all photos of a person. */
export interface Looks {
  skin: [base: string, shade: string]
  /**
   * Equals `grey` when that is set; the draw from the origin's colours is then skipped.
   */
  hair: string
  /** The hair's colour when age has changed it. */
  grey?: string
  cut: CutName
  covering?: 'headscarf' | 'turban' | 'beanie'
  /** Colour of the covering. */
  cloth: string
  beard?: 'stubble' | 'short' | 'full' | 'moustache'
  glasses?: 'round' | 'square'
  earrings?: 'stud' | 'hoop'
  freckles: boolean
  /**
   * Set for `her`; sceneOf also reads it to decide whether `straps` may be worn.
   */
  lashes: boolean
  smile: 'soft' | 'warm' | 'laugh'
  age: number
  /** 0.72 to 0.86. */
  jaw: number
  /** Where the eyes go: -0.7 to 0.7. */
  gaze: number
}

/** What changes from photo to photo. */
export interface Scene {
  setting: SettingName
  wear: ClothesName
  cloth: string
  second: string
  strap?: string
  scarf?: string
  tilt: number
  lean: number
  scale: number
  /** Where the head's middle stands, from the left. */
  x: number
}

/** What a profile tells of somebody's looks; the rest is chance, always the same for one seed. */
export interface Sitter {
  seed: number
  gender?: string | null
  age?: number | null
  ethnicity?: string | null
  /**
   * Wins over the drawn choices. A `cut` given here also decides whether earrings are drawn at
   * all.
   */
  looks?: Partial<Looks>
}

const { black, espresso, brown, chestnut, copper, honey, blond, iron, silver, white } = HAIR

/** Skins, hair colours and coverings seen among people of an origin. Shapes are the same for everybody. */
const ORIGINS: Record<string, { skins: [number, number]; hair: string[]; covering?: [number, number] }> = {
  'White/Caucasian': { skins: [0, 1], hair: [espresso, brown, chestnut, copper, honey, blond, blond] },
  'Black/African': { skins: [6, 8], hair: [black, black, espresso], covering: [0.08, 0] },
  Asian: { skins: [1, 2], hair: [black, black, espresso] },
  'Hispanic/Latino': { skins: [2, 4], hair: [black, espresso, brown, chestnut] },
  'Middle Eastern': { skins: [2, 3], hair: [black, espresso, brown], covering: [0.4, 0] },
  'South Asian': { skins: [3, 5], hair: [black, black, espresso], covering: [0.18, 0.35] },
  Mixed: { skins: [2, 6], hair: [black, espresso, brown, chestnut] },
}

/**
 * A name listed twice comes up twice as often: `side` fills two of the six places for `him`, a
 * third of the draws.
 */
const CUTS: Record<'her' | 'him', CutName[]> = {
  her: ['bob', 'waves', 'straight', 'bun', 'ponytail', 'pixie', 'fringe', 'ringlets', 'braids'],
  him: ['fade', 'side', 'quiff', 'tousled', 'side', 'buzz'],
}
const CURLY: Record<'her' | 'him', CutName[]> = {
  her: ['afro', 'crop', 'ringlets', 'braids', 'bun', 'afro'],
  him: ['buzz', 'fade', 'crop', 'buzz'],
}

export function looksOf({ seed, gender, age: given, ethnicity, looks }: Sitter): Looks {
  const pick = picker(seed)
  const age = given ?? 30
  // The draw happens only when gender is neither of the two words, so filling it in later shifts
  // the later choices of the same seed.
  const her = gender === 'Female' || (gender !== 'Male' && pick.chance(0.5))
  const kind = her ? 'her' : 'him'
  const origin = ORIGINS[ethnicity ?? ''] ?? ORIGINS.Mixed!
  const skin = SKINS[pick.number(...origin.skins)]!
  const cut = pick.of((ethnicity === 'Black/African' ? CURLY : CUTS)[kind])
  // The chance grows with age: 0.2 at 46, certain from 62. Up to 45 no draw is taken.
  const greying = age > 45 && pick.chance((age - 42) / 20)
  const grey = greying
    ? age > 64
      ? pick.of([silver, white])
      : age > 54
        ? pick.of([iron, silver])
        : iron
    : undefined
  // Without an entry the share is 0, which is never met, though the draw is still spent. A `him`
  // of South Asian origin has 0.35.
  const covered = pick.chance(origin.covering?.[her ? 0 : 1] ?? 0)
  const covering = covered ? (her ? 'headscarf' : 'turban') : pick.chance(0.05) ? 'beanie' : undefined
  return {
    skin,
    hair: grey ?? pick.of(origin.hair),
    grey,
    cut: !her && age > 44 && pick.chance(0.5) ? 'receding' : cut,
    covering,
    cloth: pick.of(CLOTHES.filter(cloth => distance(cloth, skin[0]) > 90)),
    beard: her
      ? undefined
      : covering === 'turban'
        ? 'full'
        : pick.of([
            undefined,
            undefined,
            'stubble',
            'stubble',
            'short',
            'short',
            'moustache',
            'full',
          ] as const),
    glasses: pick.chance(0.24) ? pick.of(['round', 'square'] as const) : undefined,
    earrings:
      her && !covered && !overEars.includes(looks?.cut ?? cut) && pick.chance(0.6)
        ? pick.of(['stud', 'hoop'] as const)
        : undefined,
    freckles: skin === SKINS[0] && pick.chance(0.4),
    lashes: her,
    smile: pick.of(['soft', 'warm', 'warm', 'laugh', 'laugh'] as const),
    age,
    jaw: pick.between(her ? 0.72 : 0.77, her ? 0.8 : 0.86),
    gaze: pick.between(-0.7, 0.7),
    ...looks,
  }
}

/** The colour around the shoulders in each setting, from which clothes should stand out. */
const GROUND: Record<SettingName, string> = {
  park: '#8FB37E',
  hills: '#5C8070',
  street: '#C6A494',
  books: '#A08565',
  kitchen: '#C08E63',
  cafe: '#98603F',
  wall: '#DCCFBE',
  lights: '#4E2B45',
  sea: '#E5CDA2',
  dusk: '#55396A',
  greenhouse: '#B9D2B4',
}

export function sceneOf({ seed }: Sitter, looks: Looks, photo: number): Scene {
  // Neighbours in a list stand in different places, and so do the photos of one person.
  const places = Object.keys(settings) as SettingName[]
  // Eleven settings and a step of 3 share no factor, so eleven photos in a row show eleven places.
  // Seed 2 gives (8 + 3) % 11 = 0, `park`, for photo 1 and 14 % 11 = 3, `books`, for photo 2. The
  // order and number of keys in `settings` decide this, so adding one moves existing photos.
  const setting = places[(seed * 4 + photo * 3) % places.length]!
  // Photos numbered below 131 keep clear of the next seed's: seed 1 with photo 131 would draw like
  // seed 2 with photo 0.
  const pick = picker(seed * 131 + photo)
  const stands = (cloth: string) =>
    distance(cloth, looks.skin[0]) > 80 && distance(cloth, GROUND[setting]) > 75 && cloth !== looks.cloth
  // One shuffled list serves main cloth, second colour and scarf, from different places in it. It
  // may run short, hence the fallbacks below.
  const worn = pick.order(CLOTHES.filter(stands))
  const names = Object.keys(clothes) as ClothesName[]
  const wear = pick.of(
    names.filter(name =>
      name === 'straps'
        ? looks.lashes && !looks.covering && looks.age < 50
        : looks.covering !== 'headscarf' || name !== 'hood',
    ),
  )
  // Properties are evaluated as written, so swapping two that draw changes both.
  return {
    setting,
    wear,
    cloth: wear === 'stripes' ? '#FAF7F3' : (worn[0] ?? '#38343F'),
    second: wear === 'stripes' ? pick.of(['#2B2862', '#A32C5C', '#33604F']) : (worn[1] ?? '#FAF7F3'),
    strap: pick.chance(0.4) ? '#BBA692' : undefined,
    scarf: ['deep', 'tee'].includes(wear) && !looks.covering && pick.chance(0.12) ? worn[2] : undefined,
    tilt: pick.between(-5, 5),
    lean: pick.between(-4, 4),
    x: pick.number(284, 316),
    scale: pick.between(1.16, 1.36),
  }
}

/** Choices that come out the same every time for the same seed. */
export function picker(seed: number) {
  // Spreads neighbouring seeds over 32 bits: 1 starts at 2654435761, 2 at 1013904226.
  let state = (seed * 2654435761) >>> 0
  const next = () => {
    state = (state + 0x6d2b79f5) >>> 0
    // `Math.imul` keeps the exact low 32 bits, where `*` would round large products.
    let t = Math.imul(state ^ (state >>> 15), state | 1)
    t ^= t + Math.imul(t ^ (t >>> 7), t | 61)
    // Dividing by 2 to the 32nd gives 0 up to, but not including, 1, so `of` stays inside its list
    // and `number` never passes `to`.
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296
  }
  return {
    chance: (share: number) => next() < share,
    /** A whole number, both ends included. */
    number: (from: number, to: number) => from + Math.floor(next() * (to - from + 1)),
    between: (from: number, to: number) => from + next() * (to - from),
    // The list must not be empty, or undefined comes back under the type T.
    of: <T>(list: readonly T[]): T => list[Math.floor(next() * list.length)]!,
    order: <T>(list: readonly T[]): T[] => {
      // Drawn entries are taken out of a copy, so each comes once and the caller's list stays
      // whole.
      const left = [...list]
      return list.map(() => left.splice(Math.floor(next() * left.length), 1)[0]!)
    },
  }
}
export type Pick = ReturnType<typeof picker>
