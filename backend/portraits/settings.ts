/*
 * Paints the places behind people onto a Backdrop 600 wide and 800 high, with y growing downward.
 * Each painter starts with a sky over everything and lays nearer things on top, so the order of
 * calls decides what hides what. The line helpers return a height for any x, and `ground` fills
 * what lies below it. Chance comes from `pick` alone, which makes a place repeatable for a seed.
 */
import type { Pick } from './looks.ts'
import type { Backdrop } from './soft.ts'

/** Places behind people. */
type Paint = (on: Backdrop, pick: Pick) => void

const times = (n: number, paint: (i: number) => void) => {
  for (let i = 0; i < n; i++) paint(i)
}
/**
 * `length` is one full swing in x and `shift` a part of a swing. With (346, 20, 1300, 0.6) the
 * line stands at about 334 where x is 0.
 */
const wave = (y: number, height: number, length: number, shift: number) => (x: number) =>
  y + height * Math.sin((x / length + shift) * Math.PI * 2)
/** A ridge through the given points. */
const ridge = (points: [x: number, y: number][]) => (x: number) => {
  // Finds the first point at or right of x. The 1 keeps a left neighbour for an x at or before the
  // first point, but also catches the -1 for an x past the last. Points must therefore be sorted
  // and reach beyond both sides of the picture, as -40 and 640 do in `hills`.
  const at = Math.max(
    1,
    points.findIndex(([px]) => px >= x),
  )
  const [[x1, y1], [x2, y2]] = [points[at - 1]!, points[at]!]
  // A straight line between the two neighbours: halfway from [500, 262] to [640, 150], at x 570,
  // the height is 206.
  return y1 + ((y2 - y1) * (x - x1)) / (x2 - x1)
}

const BOOKS = [
  '#C97A50',
  '#E9DDBD',
  '#6F8A8C',
  '#B7605A',
  '#DDB368',
  '#7E9067',
  '#6C5069',
  '#EFE6CF',
  '#A96A43',
]
const WALLS = [
  ['#F3E3BE', '#DDBF85'],
  ['#DDE5EE', '#AFC0D3'],
  ['#F3D6CC', '#DBA595'],
  ['#DCE6D6', '#A9BFA4'],
  ['#E7DBEA', '#B7A2C2'],
] as const

export const settings = {
  park(on, pick) {
    on.sky('#F8E9C9', '#F0DFBF')
    times(6, i =>
      on.circle(
        i * 120 + pick.number(-30, 30),
        250 + pick.number(-30, 40),
        92,
        ['#6E9F86', '#A2C196', '#7FAC8B'][i % 3]!,
      ),
    )
    times(4, i => on.circle(430 + i * 36, 180 + pick.number(0, 50), 18, '#E4E9C3', 0.8))
    on.ground(wave(346, 20, 1300, 0.6), '#B5C997')
    on.ground(wave(462, 24, 1100, 0.05 + pick.between(0, 0.3)), '#8FB37E')
  },
  hills(on, pick) {
    const peak = pick.number(96, 130)
    on.sky('#DBE5F0', '#E6E6DF')
    on.ground(
      ridge([
        [-40, 290],
        [90, pick.number(156, 180)],
        [205, 270],
        [350, peak],
        [500, 262],
        [640, 150],
      ]),
      '#AAB9CE',
    )
    // Tied to `peak` so that it moves with the summit; 90 degrees lays the leaf on its side. The
    // nearer hills come later and may cover it.
    on.leaf(350, peak + 20, 70, 90, '#F5F2EC')
    on.ground(wave(360, 44, 700, 0.1), '#7F9BAC')
    on.ground(wave(468, 38, 800, 0.55), '#698F86')
    on.ground(wave(600, 26, 900, 0.2), '#4F7761')
  },
  street(on, pick) {
    const fronts = pick.order(['#EFBD93', '#E2997F', '#F2D7A7', '#CAA7A0', '#B9C4B4'])
    on.sky('#D5E2EA', '#C6D8E2')
    // Every front is 800 wide and the next one starts 172 further right, so painting from left to
    // right leaves a strip of each.
    times(4, i => on.rect(-50 + i * 172, 66, 800, 700, fronts[i]!))
    times(4, i =>
      times(2, j => times(3, row => on.arch(-28 + i * 172 + j * 74, 140 + row * 134, 44, 74, '#8E7483'))),
    )
    on.ground(() => 580, '#BFA397')
  },
  books(on, pick) {
    on.sky('#8A6043', '#8A6043')
    times(6, row => {
      let x = -20
      // Books are at least 20 wide, so a row ends after 32 at most. Their number varies, and with
      // it the draws left for the next row.
      while (x < 620) {
        const width = pick.number(20, 44)
        const height = pick.number(100, 124)
        on.rect(x, row * 146 + 92 - height, width, height, pick.of(BOOKS))
        x += width
      }
      // Painted after its books, whose feet reach 2 below the shelf's upper edge: in row 0 they
      // end at 92 and the shelf starts at 90.
      on.rect(-40, row * 146 + 90, 680, 22, '#7C5338')
    })
  },
  kitchen(on, pick) {
    on.sky('#F3E8D6', '#F3E8D6')
    on.rect(-40, 146, 680, 20, '#DDB582')
    on.circle(70, 108, 38, pick.of(['#DC9069', '#7FA39E', '#D9B25B']))
    on.rect(134, 58, 52, 92, pick.of(['#86A7A2', '#C77D62', '#B9A7C4']))
    on.rect(458, 76, 68, 74, '#E5BC69')
    on.leaf(564, 92, 130, 0, '#659C74')
    on.rect(-40, 172, 680, 306, '#FAF6EC')
    // Shifts which tiles are tinted. A row of eight has one at most: with tint 2, row 0 has it at
    // i = 3, as 9 + 2 is divisible by 11.
    const tint = pick.number(0, 10)
    times(8, row =>
      times(
        8,
        i =>
          (i * 3 + row * 7 + tint) % 11 === 0 &&
          on.rect(-50 + i * 82 + (row % 2) * 40, 172 + row * 38, 82, 38, '#CDE3DD'),
      ),
    )
    on.ground(() => 478, '#C08E63')
  },
  cafe(on, pick) {
    on.sky('#E2B78B', '#C58F69')
    on.circle(270, 0, 124, '#F0CE97', 0.6)
    on.circle(270, 10, 54, '#FFE19E')
    on.arch(346, 16, 246, 376, '#FBEBCB')
    on.rect(461, 16, 20, 376, '#CFA47D')
    on.rect(346, 202, 246, 18, '#CFA47D')
    times(2, row => {
      times(6, i => {
        const height = pick.number(44, 86)
        on.rect(
          4 + i * 40,
          124 + row * 154 - height,
          30,
          height,
          pick.of(['#C9674A', '#8DAA8C', '#F4E6CB', '#DDAA52']),
        )
      })
      on.rect(-40, 122 + row * 154, 280, 18, '#9A6A46')
    })
    on.ground(() => 540, '#98603F')
  },
  wall(on, pick) {
    const [near, far] = pick.of(WALLS)
    on.sky(far, far)
    // The circles share a middle and add up there: five layers of 0.36 leave about 0.11 of `far`,
    // fading outward in steps.
    times(5, i => on.circle(220, 240, 560 - i * 70, near, 0.36))
  },
  lights(on, pick) {
    // The ends, 0 and 10, hang at `y` and the middle stands `depth` higher: 74 for `hang(5, 130,
    // 56)`.
    const hang = (i: number, y: number, depth: number) => y - Math.sin((i / 10) * Math.PI) * depth
    on.sky('#552E4C', '#7C3F5B')
    on.ground(() => 430, '#4E2B45')
    // All halos come before the bulbs. At radius 44 and 66 apart they overlap, and in one loop a
    // halo would tint the bulb before it.
    times(11, i => on.circle(i * 66 - 24, hang(i, 130, 56), 44, '#E8C37C', 0.25))
    times(11, i => on.circle(i * 66 - 24, hang(i, 130, 56), 24, '#F8DC94'))
    times(11, i => on.circle(i * 66 - 2, hang(i, 278, 34), 23, '#F0B878'))
    times(5, i =>
      on.circle(
        40 + i * 130,
        490 + pick.number(-30, 50),
        pick.number(24, 42),
        pick.of(['#A87452', '#94426F', '#B98A5C']),
        0.8,
      ),
    )
  },
  sea(on, pick) {
    const x = pick.number(430, 500)
    on.sky('#F4C0A8', '#FBDDBB')
    on.circle(x, 232, 118, '#FBE1B5', 0.55)
    on.circle(x, 232, 58, '#FFEFC8')
    on.ground(() => 314, '#8FBDBE')
    on.ground(() => 376, '#74A6B2')
    times(3, i => on.rect(x - 110 + i * 10, 326 + i * 28, 240 - i * 30, 14, '#F3E9CE', 0.9))
    on.ground(wave(478, 24, 900, pick.between(0, 0.4)), '#E5CDA2')
  },
  dusk(on, pick) {
    on.sky('#6C5288', '#B47A86')
    times(7, i =>
      on.rect(-30 + i * 96, 200 + pick.number(0, 220), 78, 700, pick.of(['#4B3060', '#5B4170', '#432A57'])),
    )
    times(14, () =>
      on.circle(
        pick.number(10, 590),
        pick.number(240, 560),
        pick.number(17, 30),
        pick.of(['#E9C08D', '#F3DDB7', '#D26C98', '#EBAA6E']),
        0.78,
      ),
    )
  },
  greenhouse(on, pick) {
    on.sky('#EAF3E0', '#C4DABE')
    times(4, i => on.rect(i * 196 - 6, -40, 18, 880, '#F7FAEE'))
    on.rect(-40, 166, 680, 16, '#F7FAEE')
    times(14, i => {
      // Leaves alternate between the sides, with their middles outside 190 to 410, where sceneOf
      // puts the head.
      const x = i % 2 ? pick.number(410, 610) : pick.number(-10, 190)
      on.leaf(
        x,
        90 + i * 50,
        pick.number(150, 230),
        pick.number(-60, 60),
        pick.of(['#4F8161', '#6FA077', '#93B985', '#3F6F55']),
      )
    })
  },
} satisfies Record<string, Paint>

/**
 * `satisfies` checks the painters but keeps the exact keys, so a new place also needs its colour
 * in `GROUND` of looks.ts before the types pass.
 */
export type SettingName = keyof typeof settings
