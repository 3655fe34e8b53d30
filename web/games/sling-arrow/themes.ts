/**
 * Holds the data of all themes: price, waterline and the targets that appear in each. Short rows
 * are turned into objects by `theme`, and the key type and the lists of keys are derived from the
 * finished table, so a theme is added in one place here. New targets are picked from a theme's
 * `tgts` with equal chance. Their numbers are base values, which the level and the shot scale
 * later.
 */
export interface TargetType {
  /** Names the drawing: a word, or the emoji that is drawn. */
  readonly e: string
  /** Pixels, for the picture and for hits. */
  readonly r: number
  /**
   * Points before the factors of `scoreHit`. A hummingbird (280, radius 13) on level 1, half the
   * field's diagonal from the sling, gives 280 * 1.5 * 1.74, rounded to 731, before any combo.
   */
  readonly pts: number
  /**
   * Multiplied by a random 0.5 to 1.3 and by a third of the level's `spd`. Where that is 3, a
   * hummingbird at 3.5 moves 1.75 to 4.55 pixels a step.
   */
  readonly spd: number
  /**
   * How strongly it sways up and down; a third of the level's `wob` scales it.
   */
  readonly wob: number
}
export interface Theme {
  readonly icon: string
  readonly name: string
  /** Coins. */
  readonly price: number
  /** Where the water begins, in parts of the field's height; 0 without water. */
  readonly wl: number
  /**
   * Order matters: the theme cards pick their creature by index, such as 5 for the parrot in
   * `birds`. Inserting a row before it changes the picture.
   */
  readonly tgts: readonly TargetType[]
}

/**
 * Four numbers in a row look alike to the compiler, so swapped ones go unnoticed.
 */
type Row = [e: string, r: number, pts: number, spd: number, wob: number]
const theme = (icon: string, name: string, price: number, wl: number, rows: Row[]): Theme => ({
  icon,
  name,
  price,
  wl,
  tgts: rows.map(([e, r, pts, spd, wob]) => ({ e, r, pts, spd, wob })),
})

/** In the order of every list on the screen. */
export const THEMES = {
  birds: theme('🐦', 'Sky Birds', 0, 0, [
    ['eagle', 32, 80, 0.7, 0.1],
    ['hummingbird', 13, 280, 3.5, 1.2],
    ['quail', 17, 180, 2.2, 0.7],
    ['chicken', 22, 120, 1.0, 0.3],
    ['duck', 24, 100, 1.3, 0.4],
    ['parrot', 19, 160, 2.0, 0.6],
    ['owl', 26, 130, 0.9, 0.2],
    ['robin', 15, 200, 2.6, 0.8],
  ]),
  fish: theme('🐟', 'Fish Hunt', 0, 0.52, [
    ['shark', 38, 60, 1.8, 0.15],
    ['walleye', 26, 120, 1.5, 0.4],
    ['bluegill', 18, 180, 2.2, 0.7],
    ['sturgeon', 34, 80, 0.8, 0.1],
    ['whale', 52, 40, 0.4, 0.05],
    ['salmon', 24, 130, 1.8, 0.5],
    ['bass', 22, 150, 1.6, 0.6],
    ['trout', 20, 160, 2.0, 0.7],
    ['clownfish', 16, 220, 2.6, 1.0],
    ['catfish', 28, 100, 1.2, 0.3],
  ]),
  ufo: theme('🛸', 'UFO Attack', 0, 0, [
    ['🛸', 46, 120, 1.5, 0.3],
    ['👾', 36, 160, 2.2, 0.7],
    ['🌕', 50, 80, 0.6, 0.1],
    ['🚀', 32, 200, 3.0, 0.5],
    ['☄️', 40, 260, 2.6, 0.9],
  ]),
  balls: theme('⚽', 'Ball Frenzy', 0, 0, [
    ['⚽', 22, 100, 1.3, 0.4],
    ['🏀', 23, 120, 1.8, 0.5],
    ['🎾', 18, 160, 2.5, 0.7],
    ['🏈', 24, 90, 1.0, 0.3],
    ['🎱', 20, 180, 2.0, 0.6],
  ]),
  ocean: theme('🌊', 'Ocean Deep', 150, 0.45, [
    ['🐙', 26, 120, 1.3, 0.8],
    ['🦀', 20, 150, 2.2, 0.5],
    ['🐚', 16, 200, 1.0, 0.3],
    ['🦞', 24, 100, 1.5, 0.6],
    ['🌊', 34, 80, 0.7, 1.2],
  ]),
  desert: theme('🏜', 'Desert Heat', 150, 0, [
    ['🦂', 22, 140, 2.0, 0.5],
    ['🐍', 18, 160, 2.8, 0.7],
    ['🦎', 20, 120, 1.6, 0.4],
    ['🌵', 26, 80, 0.6, 0.15],
    ['🐫', 30, 90, 0.9, 0.3],
  ]),
  snake: theme('🐍', 'Snake Pit', 200, 0, [
    ['🐍', 24, 150, 2.4, 0.8],
    ['🐊', 32, 100, 1.0, 0.3],
    ['🦎', 18, 180, 2.8, 0.6],
    ['🐸', 20, 140, 1.8, 0.9],
    ['🦟', 14, 250, 3.2, 1.0],
  ]),
  rabbit: theme('🐰', 'Bunny Hop', 200, 0, [
    ['🐰', 22, 130, 2.2, 0.8],
    ['🐇', 18, 170, 3.0, 1.0],
    ['🐣', 14, 220, 3.5, 1.2],
    ['🦔', 20, 140, 1.8, 0.5],
    ['🐾', 16, 200, 2.6, 0.7],
  ]),
  kangaroo: theme('🦘', 'Outback', 250, 0, [
    ['🦘', 30, 100, 1.8, 0.6],
    ['🐨', 26, 120, 1.4, 0.4],
    ['🦙', 28, 110, 1.2, 0.3],
    ['🦜', 18, 180, 2.8, 0.7],
    ['🐢', 22, 150, 1.0, 0.2],
  ]),
  players: theme('👤', 'Player Duel', 300, 0, [
    ['👤', 24, 120, 1.6, 0.5],
    ['🧑', 22, 140, 2.0, 0.6],
    ['🏃', 20, 180, 2.8, 0.8],
    ['🤸', 18, 220, 3.2, 0.9],
    ['🧗', 16, 260, 3.8, 1.1],
  ]),
}
/**
 * Taken from the table itself: a key added there must also get an entry in each `Record<ThemeKey,
 * ...>`, such as the sceneries.
 */
export type ThemeKey = keyof typeof THEMES

/**
 * `Object.keys` gives plain strings, hence the cast; it keeps the order in which the themes are
 * written.
 */
export const themeKeys = Object.keys(THEMES) as ThemeKey[]
/**
 * A price of 0 makes a theme free: birds, fish, ufo and balls.
 */
export const FREE_THEMES: readonly ThemeKey[] = themeKeys.filter(key => !THEMES[key].price)

/** What floats up from a hit target; one without a name shows its key. */
export const TARGET_NAMES: Readonly<Record<string, string>> = {
  eagle: 'Eagle',
  hummingbird: 'Hummingbird',
  quail: 'Quail',
  chicken: 'Chicken',
  duck: 'Duck',
  parrot: 'Parrot',
  owl: 'Owl',
  robin: 'Robin',
  shark: 'Shark',
  walleye: 'Walleye',
  bluegill: 'Bluegill',
  sturgeon: 'Sturgeon',
  whale: 'Whale',
  salmon: 'Salmon',
  bass: 'Bass',
  trout: 'Trout',
  clownfish: 'Clownfish',
  catfish: 'Catfish',
  '🛸': 'UFO',
  '👾': 'Alien',
  '🌕': 'Moon',
  '🚀': 'Rocket',
  '☄️': 'Comet',
  '⚽': 'Soccer',
  '🏀': 'Basketball',
  '🎾': 'Tennis',
  '🏈': 'Football',
  '🎱': '8-Ball',
  '🐙': 'Octopus',
  '🦀': 'Crab',
  '🐚': 'Shell',
  '🦞': 'Lobster',
  '🌊': 'Wave',
  '🦂': 'Scorpion',
  '🐍': 'Snake',
  '🦎': 'Lizard',
  '🌵': 'Cactus',
  '🐫': 'Camel',
  '🐊': 'Croc',
  '🐸': 'Frog',
  '🦟': 'Mosquito',
  '🐰': 'Rabbit',
  '🐇': 'Bunny',
  '🐣': 'Chick',
  '🦔': 'Hedgehog',
  '🐾': 'Paw',
  '🦘': 'Kangaroo',
  '🐨': 'Koala',
  '🦙': 'Llama',
  '🐢': 'Turtle',
  '👤': 'Player',
  '🧑': 'Person',
  '🏃': 'Runner',
  '🤸': 'Gymnast',
  '🧗': 'Climber',
}
