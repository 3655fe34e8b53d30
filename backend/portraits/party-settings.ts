/*
 * Paints the places of parties as layers on a Backdrop: a sky over the whole area first, then
 * shapes mixed over what is already there. Later calls therefore cover earlier ones. Positions and
 * the order of colours come from `pick`, so a picker with the same seed paints the same place.
 */
import type { Pick } from './looks.ts'
import type { Backdrop } from './soft.ts'

/** Places that only parties have. They are shown wide: their upper half counts. */
type Paint = (on: Backdrop, pick: Pick) => void

const times = (n: number, paint: (i: number) => void) => {
  for (let i = 0; i < n; i++) paint(i)
}

export const partySettings = {
  curtain(on, pick) {
    on.sky('#8E2A4B', '#5A1836')
    times(10, i => on.rect(i * 64 - 20, -40, 26, 900, i % 2 ? '#A93A5C' : '#74203F', 0.75))
    const x = pick.number(200, 400)
    on.circle(x, 190, 210, '#F4C98A', 0.3)
    on.circle(x, 190, 130, '#FBE3B4', 0.38)
    on.ground(() => 450, '#3D1230')
  },
  club(on, pick) {
    on.sky('#241446', '#3C1C5C')
    const colours = pick.order(['#EC4F9A', '#7C6BF0', '#39B7D4', '#F2A65A'])
    times(4, i => {
      const x = 70 + i * 154
      // Six growing circles make one slanting beam, to the right for even `i` and to the left for
      // odd. The last lies 130 aside and 350 down, with radius 71.
      times(6, step => on.circle(x + step * (i % 2 ? -26 : 26), step * 70, 26 + step * 9, colours[i]!, 0.26))
      on.circle(x, 6, 26, '#FFF1DC', 0.9)
    })
    times(9, () => on.circle(pick.number(0, 600), pick.number(300, 460), pick.number(10, 22), '#F7B6D8', 0.4))
  },
  lamps(on, pick) {
    on.sky('#2F5E56', '#244A48')
    const shade = pick.order(['#E8B04A', '#D9704A', '#E9D9A8'])
    times(3, i => {
      const x = 90 + i * 210
      on.circle(x, 130, 130, '#F6DA94', 0.32)
      on.rect(x - 5, -40, 10, 100, '#1B3836')
      on.rect(x - 52, 62, 104, 44, shade[i]!)
      on.circle(x, 112, 24, '#FFF3CB')
    })
    on.ground(() => 400, '#6E4A34')
  },
  balloons(on, pick) {
    on.sky('#F7E4D2', '#F0C9BE')
    const colours = pick.order(['#E76F8A', '#F2B25B', '#6FB2A9', '#8E79C9', '#F4D67A', '#EFA0B5'])
    times(12, i => {
      // Two rows of six: balloon 7 belongs to column 1 of the second row, around x 112 and y 170
      // before chance moves it.
      const [x, y] = [
        (i % 6) * 112 + pick.number(-10, 50),
        40 + Math.floor(i / 6) * 130 + pick.number(-30, 40),
      ]
      // Six colours over rows of six give both balloons of a column the same one.
      on.circle(x, y, pick.number(38, 54), colours[i % colours.length]!)
      on.circle(x - 14, y - 16, 10, '#FFFFFF', 0.5)
    })
    on.ground(() => 440, '#C98F7C')
  },
} satisfies Record<string, Paint>

export type PartySettingName = keyof typeof partySettings
