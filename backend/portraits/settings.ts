import type { Pick } from './looks.ts'

/** Places behind people. They are drawn plainly and blurred as a whole. */
type Draw = (pick: Pick) => string

const rect = (x: number, y: number, w: number, h: number, colour: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${w}" height="${h}" fill="${colour}"${more}/>`
const circle = (x: number, y: number, r: number, colour: string, more = '') =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${colour}"${more}/>`
const path = (d: string, colour: string, more = '') => `<path d="${d}" fill="${colour}"${more}/>`
const sky = (top: string, bottom: string) =>
  `<linearGradient id="sky" x2="0" y2="1"><stop stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient>${rect(-40, -40, 680, 880, 'url(#sky)')}`
const jar = (x: number, floor: number, height: number, colour: string) =>
  rect(x, floor - height, 24, height, colour)
const times = (n: number, draw: (i: number) => string) =>
  Array.from({ length: n }, (_, i) => draw(i)).join('')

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
]

export const settings = {
  park: pick =>
    sky('#F8E9C9', '#F0DFBF') +
    times(6, i =>
      circle(
        i * 120 + pick.number(-30, 30),
        250 + pick.number(-30, 40),
        92,
        ['#6E9F86', '#A2C196', '#7FAC8B'][i % 3]!,
      ),
    ) +
    times(4, i => circle(430 + i * 36, 180 + pick.number(0, 50), 14, '#E4E9C3', ' opacity=".7"')) +
    path('M-40 360Q220 300 640 380V840H-40Z', '#B5C997') +
    path('M-40 480Q260 410 640 520V840H-40Z', '#8FB37E'),
  hills: pick =>
    sky('#DBE5F0', '#E6E6DF') +
    path(
      `M-40 290L90 ${160 + pick.number(0, 20)}L200 270L350 ${100 + pick.number(0, 30)}L500 260L640 150V840H-40Z`,
      '#AAB9CE',
    ) +
    path('M318 136L350 96L384 140Q350 150 318 136Z', '#F5F2EC') +
    path('M-40 380Q150 280 330 390T640 330V840H-40Z', '#7F9BAC') +
    path('M-40 470Q200 400 400 500T640 500V840H-40Z', '#698F86') +
    path('M-40 610Q260 560 640 630V840H-40Z', '#4F7761'),
  street: pick => {
    const fronts = pick.order(['#EFBD93', '#E2997F', '#F2D7A7', '#CAA7A0', '#B9C4B4'])
    return (
      sky('#D5E2EA', '#C6D8E2') +
      times(4, i => rect(-50 + i * 172, 66, 174, 540, fronts[i]!)) +
      times(12, i =>
        times(3, row => rect(-22 + i * 58 + (i % 3) * 4, 144 + row * 134, 36, 66, '#8E7483', ' rx="16"')),
      ) +
      rect(-40, 580, 680, 260, '#BFA397')
    )
  },
  books: pick =>
    rect(-40, -40, 680, 880, '#8A6043') +
    times(6, row => {
      let x = -20
      let shelf = ''
      while (x < 620) {
        const width = pick.number(15, 34)
        const height = pick.number(96, 122)
        shelf += rect(x, row * 146 + 92 - height, width, height, pick.of(BOOKS))
        x += width + 2
      }
      return shelf + rect(-40, row * 146 + 92, 680, 16, '#7C5338')
    }),
  kitchen: pick =>
    rect(-40, -40, 680, 880, '#F3E8D6') +
    rect(-40, 150, 680, 14, '#DDBB8F') +
    circle(70, 108, 36, pick.of(['#DC9069', '#7FA39E', '#D9B25B'])) +
    rect(136, 62, 46, 88, pick.of(['#86A7A2', '#C77D62', '#B9A7C4']), ' rx="8"') +
    rect(460, 80, 64, 70, '#E5BC69', ' rx="8"') +
    path('M560 30Q590 90 566 152Q536 90 560 30Z', '#659C74') +
    times(8, row =>
      times(8, i =>
        rect(
          -50 + i * 82 + (row % 2) * 40,
          172 + row * 38,
          76,
          32,
          pick.chance(0.12) ? '#D3E6E1' : '#FBF7EE',
        ),
      ),
    ) +
    rect(-40, 478, 680, 362, '#C08E63'),
  cafe: pick =>
    sky('#E2B78B', '#C58F69') +
    circle(270 + pick.number(-10, 10), 0, 118, '#F0CE97', ' opacity=".6"') +
    circle(270, 10, 52, '#FFE19E') +
    rect(346, 16, 246, 376, '#FBEBCB', ' rx="118"') +
    path('M463 16h14v376h-14ZM346 206h246v12H346Z', '#CFA47D') +
    times(
      2,
      row =>
        times(6, i =>
          jar(
            10 + i * 34,
            124 + row * 154,
            pick.number(44, 86),
            pick.of(['#C9674A', '#8DAA8C', '#F4E6CB', '#DDAA52']),
          ),
        ) + rect(-40, 124 + row * 154, 260, 12, '#9A6A46'),
    ) +
    rect(-40, 540, 680, 300, '#98603F'),
  wall: pick => {
    const [near, far] = pick.of(WALLS)
    return `<radialGradient id="wall" cx=".36" cy=".3" r=".9"><stop stop-color="${near}"/><stop offset=".5" stop-color="${near}"/><stop offset="1" stop-color="${far}"/></radialGradient>${rect(-40, -40, 680, 880, 'url(#wall)')}`
  },
  lights: pick =>
    sky('#552E4C', '#7C3F5B') +
    rect(-40, 430, 680, 410, '#4E2B45') +
    times(11, i =>
      circle(i * 66 - 24, 130 - Math.sin((i / 10) * Math.PI) * 56, 40, '#E8C37C', ' opacity=".25"'),
    ) +
    times(11, i => circle(i * 66 - 24, 130 - Math.sin((i / 10) * Math.PI) * 56, 21, '#F3D58C')) +
    times(11, i => circle(i * 66 - 2, 278 - Math.sin((i / 10) * Math.PI) * 34, 20, '#EBB273')) +
    times(5, i =>
      circle(
        40 + i * 130,
        490 + pick.number(-30, 50),
        pick.number(24, 42),
        pick.of(['#A87452', '#94426F', '#B98A5C']),
        ' opacity=".8"',
      ),
    ),
  sea: pick => {
    const x = pick.number(430, 500)
    return (
      sky('#F4C0A8', '#FBDDBB') +
      circle(x, 232, 118, '#FBE1B5', ' opacity=".55"') +
      circle(x, 232, 56, '#FFEFC8') +
      rect(-40, 314, 680, 240, '#8FBDBE') +
      rect(-40, 376, 680, 200, '#74A6B2') +
      times(3, i =>
        rect(x - 110 + i * 10, 330 + i * 26, 240 - i * 30, 10, '#EFE5C9', ' rx="5" opacity=".75"'),
      ) +
      path('M-40 490Q80 430 280 480T640 470V840H-40Z', '#E5CDA2')
    )
  },
  dusk: pick =>
    sky('#6C5288', '#B47A86') +
    times(7, i =>
      rect(-30 + i * 96, 200 + pick.number(0, 220), 74, 640, pick.of(['#4B3060', '#5B4170', '#432A57'])),
    ) +
    times(14, () =>
      circle(
        pick.number(10, 590),
        pick.number(240, 560),
        pick.number(14, 28),
        pick.of(['#E9C08D', '#F3DDB7', '#D26C98', '#EBAA6E']),
        ' opacity=".72"',
      ),
    ),
  greenhouse: pick =>
    sky('#EAF3E0', '#C4DABE') +
    times(4, i => rect(i * 196 - 4, -40, 14, 880, '#F4F8EA')) +
    rect(-40, 168, 680, 12, '#F4F8EA') +
    times(13, i => {
      const x = i % 2 ? pick.number(410, 610) : pick.number(-10, 190)
      const turn = pick.number(-60, 60)
      const size = pick.number(9, 14) / 10
      return path(
        'M0-92Q56-20 0 92Q-56-20 0-92Z',
        pick.of(['#4F8161', '#6FA077', '#93B985', '#3F6F55']),
        ` transform="translate(${x} ${110 + i * 50}) rotate(${turn}) scale(${size})"`,
      )
    }),
} satisfies Record<string, Draw>

export type SettingName = keyof typeof settings
