/*
 * Draws the scene behind the menus, in which the game plays itself in an endless loop of a little
 * over two seconds. layout turns the free space into positions, place paints the still background
 * and prepares pictures of the buttons, and play draws the moving part from them on each frame.
 * The three share the last layout, the colours on show and the time within the current round.
 */
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { clamp } from '../kit/numbers.ts'
import { gradient, picture } from '../kit/paint.ts'
import { drawButton } from './buttons.ts'
import { pickN } from './challenges.ts'
import { COLORS, type Colour } from './colours.ts'
import { risingSparks } from './sparks.ts'
import { drawTitle, titleRatio } from './title.ts'

/** One round, in ms: a colour is asked for, its button goes down, the next ones come. */
const AT = { asked: 700, pressed: 1250, up: 1700, next: 2100 }

function layout({ width, free }: Stage, withTitle: boolean) {
  // The free area is narrower than the whole stage when something stands beside it.
  const onDesk = free.width < width
  const room = onDesk ? 0.86 * free.height : free.height
  const hasTitle = withTitle || onDesk
  const wide = hasTitle ? Math.min(0.8 * free.width, (0.64 * room) / titleRatio, onDesk ? 560 : 330) : 0
  const top = free.y + (onDesk ? 0.08 * room : 4)
  const below = top + wide * titleRatio
  const left = free.y + room - below
  // Four buttons 2.6 radii apart take up about 10 radii, so 0.085 of the width keeps the row
  // inside it. With 300 left below the title and a width of 390, the width decides: 33.15 against
  // 60.
  const radius = clamp(Math.min(0.2 * left, 0.085 * free.width), 0, 44)
  return {
    title: { x: free.x + (free.width - wide) / 2, y: top, width: wide },
    /** Too small to be seen. */
    radius: radius < 12 ? 0 : radius,
    x: free.x + free.width / 2,
    lamp: below + 0.3 * left,
    row: below + 0.72 * left,
  }
}

/** The game plays itself: a lamp shows a colour, and somebody finds its button. */
export function playLobby(withTitle: () => boolean, isSeen: () => boolean) {
  // Has no value until the scene is placed, so place must run before playsIn and play.
  let place: ReturnType<typeof layout>
  let time = 0
  let colours: Colour[] = COLORS.slice(0, 4)
  let target = 2
  /** Each colour's button, up and down. */
  let caps = new Map<Colour, HTMLCanvasElement[]>()
  const sparks = risingSparks(isSeen)

  return lobbyScene({
    place(surface, stage, layer) {
      layer.append(sparks)
      place = layout(stage, withTitle())
      const { title, radius } = place
      // Drawn once and then copied on each frame. A picture is 3 radii wide with the button in its
      // centre, which leaves room for the rim below and the raised cap above.
      caps = new Map(
        COLORS.map(colour => [
          colour,
          [0, 1].map(down =>
            picture(3 * radius + 1, 3 * radius + 1, cap =>
              drawButton(cap, 1.5 * radius, 1.5 * radius, radius, colour.fill, down),
            ),
          ),
        ]),
      )
      surface.fillStyle = gradient(
        surface,
        [0, 0, 0, stage.height],
        [0, '#0a4643'],
        [0.3, '#0f6b64'],
        [0.62, '#04201f'],
      )
      surface.fillRect(0, 0, stage.width, stage.height)
      // Holes of the panel.
      surface.fillStyle = 'rgba(3, 23, 22, 0.35)'
      for (let y = 8; y < stage.height; y += 18)
        for (let x = 8; x < stage.width; x += 18) surface.fillRect(x, y, 3, 3)
      if (title.width) drawTitle(surface, title.x, title.y, title.width)
    },
    playsIn({ width }) {
      // From one radius above the lamp to two below the row. The ring grows to 1.8 radii plus half
      // its line, which fits even at the smallest radius: 23.6 of 24.
      const { lamp, row, radius } = place
      return { x: 0, y: lamp - radius, width, height: row + 2 * radius - lamp + radius }
    },
    play(surface, _, ms) {
      time += ms
      // Colours and target change together, as the target is an index into these four.
      if (time > AT.next) {
        time = 0
        colours = pickN(Math.random, COLORS, 4)
        target = Math.floor(4 * Math.random())
      }
      const { radius, x, lamp, row } = place
      if (!radius) return
      // A frame in which no time passes shows the colour as well, whatever the clock says.
      const isAsked = time >= AT.asked || !ms
      surface.fillStyle = '#031716'
      surface.beginPath()
      surface.roundRect(x - 2.6 * radius, lamp - 0.62 * radius, 5.2 * radius, 1.24 * radius, 0.62 * radius)
      surface.fill()
      surface.fillStyle = isAsked ? colours[target]!.fill : '#0b4a46'
      surface.beginPath()
      surface.roundRect(x - 2.4 * radius, lamp - 0.42 * radius, 4.8 * radius, 0.84 * radius, 0.42 * radius)
      surface.fill()
      colours.forEach((colour, n) => {
        // Centres the row: with a radius of 20 the buttons lie at -78, -26, 26 and 78 from the
        // middle.
        const at = x + (n - 1.5) * 2.6 * radius
        const isDown = n === target && time >= AT.pressed && time < AT.up
        const size = 3 * radius + 1
        surface.drawImage(
          caps.get(colour)![isDown ? 1 : 0]!,
          at - 1.5 * radius,
          row - 1.5 * radius,
          size,
          size,
        )
        // From 0 when the button goes down to 1 when the round ends. At 1675 ms it is 0.5: the
        // ring is half faded and 1.45 radii wide from its centre. It can't pass 1, since the time
        // was reset above.
        const grown = (time - AT.pressed) / (AT.next - AT.pressed)
        if (n !== target || grown < 0) return
        surface.globalAlpha = 1 - grown
        surface.strokeStyle = '#ffffff'
        surface.lineWidth = 4
        surface.beginPath()
        surface.arc(at, row, radius * (1.1 + 0.7 * grown), 0, 2 * Math.PI)
        surface.stroke()
        // Set back, or the buttons after the target would be drawn faded.
        surface.globalAlpha = 1
      })
    },
  })
}
