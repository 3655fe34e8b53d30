import { fixedSteps } from '../kit/frame-loop.ts'
import { type LobbyScene, lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { clamp } from '../kit/numbers.ts'
import { picture, type Surface } from '../kit/paint.ts'
import { drawRock } from './art/arrow.ts'
import { drawField } from './draw.ts'
import { type Field, makeField, startGame } from './field.ts'
import { lcfg } from './levels.ts'
import { makePlayer } from './players.ts'
import type { Place } from './scenery/place.ts'
import { drawBG, drawMoving, isDark } from './scenery/scenery.ts'
import { getSling } from './sling.ts'
import { stepWorld } from './step.ts'
import { spawnTargets } from './targets.ts'
import type { ThemeKey } from './themes.ts'
import { bullseye, drawTitle, type TitlePlace, titleSize } from './title.ts'

/** Where the words' ground begins to cover the picture. */
const HAZE = 26
/** An arrow hits the title's O once in so many milliseconds, and flies so long. */
const CYCLE_MS = 6000
const FLIGHT_MS = 260

const nothing = () => {}

interface Layout {
  title: TitlePlace
  place: Place
  /** Page pixels for one of the field's: the game is played in a small copy of itself. */
  scale: number
}
function layout({ width, height, free }: Stage): Layout {
  const onDesk = free.width < width
  const foot = onDesk ? height : free.y + free.height - HAZE
  const size = titleSize(1)
  const high = Math.min((0.86 * free.width) / size.width, (0.5 * free.height) / size.height, 140)
  const title = {
    high,
    x: free.x + (free.width - size.width * high) / 2,
    y: free.y + (onDesk ? 0.1 * free.height : 0.04 * free.height),
  }
  // The slings stand on its ground.
  const place = { width, height: foot / 0.88, dark: isDark(), lit: false }
  return { title, place, scale: clamp(foot / 720, 0.55, 1) }
}

/** Someone who never tires shoots at what flies around the game's name. */
function demo(theme: ThemeKey, { place, scale }: Layout, wide: number): Field {
  const field = makeField({ aimed: nothing, locked: nothing, fired: nothing, hit: nothing, ended: nothing })
  Object.assign(field, { width: wide / scale, height: place.height / scale, theme })
  const archer = { ...makePlayer('bot', 0, lcfg(1)), name: '', ammoLeft: Number.POSITIVE_INFINITY }
  startGame(field, [archer], 1)
  Object.assign(field, {
    levelTimer: Number.POSITIVE_INFINITY,
    levelScoreTarget: Number.POSITIVE_INFINITY,
    targetCount: 2,
  })
  spawnTargets(field)
  return field
}

/** The arrow that hits the O: on its way, then trembling in it, then gone. */
function drawBullseye(surface: Surface, { title, scale }: Layout, field: Field, clock: number) {
  const at = clock % CYCLE_MS
  const goal = bullseye(title)
  const { peak } = getSling(field.players[0]!)
  const [from, r] = [{ x: peak.x * scale, y: peak.y * scale }, 0.085 * title.high]
  const angle = Math.atan2(goal.y - from.y, goal.x - from.x)
  const share = Math.min(1, at / FLIGHT_MS)
  const since = (at - FLIGHT_MS) / 1000
  const tremble = since > 0 ? 0.09 * Math.exp(-5 * since) * Math.sin(55 * since) : 0
  // From its middle to where the straw holds it.
  const tip = 4.2 * r
  const [x, y] = [from.x + (goal.x - from.x) * share, from.y + (goal.y - from.y) * share]
  surface.save()
  surface.globalAlpha = clamp((CYCLE_MS - at) / 300, 0, 1)
  surface.translate(x, y)
  surface.rotate(angle + tremble)
  drawRock(surface, -tip, 0, r, 0)
  surface.restore()
}

/** Above the menu, the chosen theme is played. */
export function playLobby(theme: () => ThemeKey) {
  let plan: Layout
  let field: Field
  let sign: HTMLCanvasElement
  let signHeight = 0
  let clock = 0
  const steps = fixedSteps(() => stepWorld(field))
  const scene: LobbyScene = {
    place(surface, stage) {
      plan = layout(stage)
      field = demo(theme(), plan, stage.free.x + stage.free.width)
      signHeight = plan.title.y + titleSize(plan.title.high).height + 40
      sign = picture(stage.width, signHeight, layer => drawTitle(layer, plan.title))
      drawBG(surface, theme(), plan.place)
    },
    playsIn: ({ width, height, free }) => ({
      x: 0,
      y: 0,
      width,
      height: Math.min(height, free.y + free.height),
    }),
    play(surface, { width }, ms) {
      clock += ms
      steps(ms)
      drawMoving(surface, theme(), plan.place, field.bgT)
      surface.drawImage(sign, 0, 0, width, signHeight)
      drawBullseye(surface, plan, field, clock)
      surface.save()
      surface.scale(plan.scale, plan.scale)
      drawField(surface, field)
      surface.restore()
    },
  }
  return lobbyScene(scene)
}
