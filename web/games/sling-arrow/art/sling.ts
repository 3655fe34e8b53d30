/*
 * Paints a player's sling with its band, arrow, aiming aids and badge, starting from `drawSling`.
 * Wood and badges are painted once for each key and copied in later frames, while band, arrow and
 * hand are drawn afresh. A drag that has a position goes through `drawPull`; otherwise the band is
 * at rest. `drawPull` leaves its stroke styles changed and relies on the save and restore around
 * it.
 */
import type { Point } from '../../kit/effects.ts'
import { picture, type Surface } from '../../kit/paint.ts'
import { LOCK, MAX_PULL } from '../aim.ts'
import { ARROW_R, flightGuide } from '../arrows.ts'
import type { Field } from '../field.ts'
import { isHuman, type Player } from '../players.ts'
import { getSling } from '../sling.ts'
import { drawRock } from './arrow.ts'
import { drawHand } from './hand.ts'
import { disc, oval } from './pen.ts'

const [EMERALD, GOLD, BRAND] = ['#34d399', '#ffc933', '#ec1380']

/**
 * Three digits are doubled first: '#0f8' becomes 00ff88 and gives 0, 255 and 136. Only hex can be
 * read, so the `rgb(...)` that `blendHex` returns cannot be blended again.
 */
const channels = (colour: string) => {
  const digits = colour.replace('#', '')
  const six = digits.length === 3 ? [...digits].map(digit => digit + digit).join('') : digits
  return [0, 2, 4].map(at => Number.parseInt(six.slice(at, at + 2), 16))
}
/** The colour that lies so far on the way from one to another. */
export function blendHex(from: string, to: string, share: number): string {
  const end = channels(to)
  return `rgb(${channels(from).map((value, n) => Math.round(value * (1 - share) + end[n]! * share))})`
}

/** The hand stays so far above the foot of the page. */
const HAND = 58
/** Room around a sling's base for its picture, its light included. */
const BOX = { width: 80, up: 56, down: 40 }

/**
 * Moves the origin to the sling's base, 40 across and 56 down in a picture of 80 by 96.
 * `drawSling` places the picture by the same `BOX`, so the base stays on its spot if these sizes
 * change.
 */
function paintWood(surface: Surface, colour: string, isPulled: boolean) {
  surface.translate(BOX.width / 2, BOX.up)
  oval(surface, 0, 15, 19, 4.5, 'rgba(20, 10, 4, 0.3)')
  surface.lineCap = surface.lineJoin = 'round'
  // The added 99 is an alpha and needs a colour of six digits. With three the string is no colour,
  // and the canvas ignores it and keeps the shadow colour it had.
  surface.shadowColor = `${colour}99`
  surface.shadowBlur = isPulled ? 14 : 0
  surface.strokeStyle = blendHex(colour, '#5a3010', 0.45)
  surface.lineWidth = 10
  surface.beginPath()
  surface.moveTo(0, 12)
  surface.lineTo(0, -4)
  surface.stroke()
  surface.strokeStyle = blendHex(colour, '#3a1a08', 0.45)
  surface.lineWidth = 7
  for (const side of [-1, 1]) {
    surface.beginPath()
    surface.moveTo(0, -4)
    surface.quadraticCurveTo(6 * side, -18, 15 * side, -30)
    surface.stroke()
  }
  surface.shadowBlur = 0
  // Light from the left.
  surface.strokeStyle = 'rgba(255, 255, 255, 0.28)'
  surface.lineWidth = 2
  surface.beginPath()
  surface.moveTo(-2, 11)
  surface.lineTo(-2, -4)
  surface.quadraticCurveTo(-8, -18, -16, -29)
  surface.stroke()
  surface.shadowBlur = 8
  for (const side of [-1, 1]) disc(surface, 15 * side, -30, 5, colour)
}

const made = new Map<string, HTMLCanvasElement>()
/** Pictures that a player's colour or name decides. */
function once(key: string, width: number, height: number, draw: (surface: Surface) => void) {
  // The first picture for a key is final, whatever size or `draw` a later call brings. So
  // everything a picture depends on has to be in its key, as `drag.active` is for the wood. Wood
  // and badges share this map.
  const known = made.get(key)
  if (known) return known
  const drawn = picture(width, height, draw)
  made.set(key, drawn)
  return drawn
}

const bands = new Map<string, string>()
const bandOf = (colour: string) =>
  bands.get(colour) ?? bands.set(colour, blendHex(colour, '#c8a020', 0.35)).get(colour)!

/**
 * Two blends meet at one half: a share of 0.25 lies midway between the first two colours,
 * rgb(154,206,102), and 0.75 midway between the last two.
 */
function ringColour(share: number) {
  return share < 0.5 ? blendHex(EMERALD, GOLD, 2 * share) : blendHex(GOLD, BRAND, 2 * (share - 0.5))
}

function drawBand(surface: Surface, from: Point[], to: Point) {
  surface.beginPath()
  for (const { x, y } of from) {
    surface.moveTo(x, y)
    surface.lineTo(to.x, to.y)
  }
  surface.stroke()
}

/** The band drawn back, away from where it points, and what the shot will be. */
function drawPull(surface: Surface, field: Field, player: Player, pullPos: Point) {
  const { left, right, peak } = getSling(player)
  const pull = { x: pullPos.x - peak.x, y: pullPos.y - peak.y }
  const length = Math.hypot(pull.x, pull.y)
  // The mirror image of the pull, as far as there is room for a hand below the sling.
  const room = Math.min(1, (field.height - HAND - peak.y) / Math.max(1, -pull.y))
  // The hand goes to the side opposite the shot. With a field 800 high, the peak at 680 and a pull
  // of 124 upwards, `room` is 62 / 124 = 0.5 and the hand stops at 742, which is `HAND` above the
  // foot. Both axes shrink alike to keep the direction; ring and guide still use the whole pull.
  const hold = { x: peak.x - room * pull.x, y: peak.y - room * pull.y }
  surface.strokeStyle = bandOf(player.color)
  surface.lineWidth = 3
  surface.setLineDash([4, 3])
  drawBand(surface, [left, right], hold)
  surface.setLineDash([])
  drawRock(surface, hold.x, hold.y, ARROW_R, Math.atan2(pull.y, pull.x))
  drawHand(surface, hold.x, hold.y, pull, player.color)

  const share = Math.min(1, length / MAX_PULL)
  surface.save()
  surface.globalAlpha = 0.85
  surface.strokeStyle = ringColour(share)
  surface.lineWidth = 3
  surface.beginPath()
  // Runs clockwise from the top: half of `MAX_PULL` gives half a ring with a radius of 19.
  surface.arc(peak.x, peak.y - 2, 16 + 6 * share, -Math.PI / 2, -Math.PI / 2 + 2 * Math.PI * share)
  surface.stroke()
  surface.restore()

  if (length <= 8) return
  surface.setLineDash([5, 8])
  surface.beginPath()
  surface.moveTo(peak.x, peak.y)
  for (const { x, y } of flightGuide(peak, pull, field.width, 0.88 * field.height)) surface.lineTo(x, y)
  // A pale line is lost on a day's sky.
  if (isHuman(player)) {
    surface.strokeStyle = `rgba(79, 36, 16, ${length > LOCK ? 0.4 : 0.1})`
    surface.lineWidth = 4
    surface.stroke()
  }
  // Stroking does not use up the path, so the same curve is drawn again, narrow and pale over the
  // broad dark line. Both grow stronger once the pull is longer than `LOCK`.
  surface.strokeStyle = `rgba(255, 230, 128, ${length > LOCK ? 0.42 : 0.12})`
  surface.lineWidth = 1.8
  surface.stroke()
  surface.setLineDash([])
}

function drawBadge(surface: Surface, { slingX: x, slingY: y, color, name, isBot, isRemote }: Player) {
  const label = isBot && !isRemote ? `BOT ${name}` : name
  const badge = once(label + color, 64, 18, plate => {
    plate.beginPath()
    plate.roundRect(4, 2, 56, 14, 5)
    // The letters are read on every ground.
    plate.fillStyle = 'rgba(24, 9, 18, 0.62)'
    plate.fill()
    plate.fillStyle = color
    plate.globalAlpha = 0.18
    plate.fill()
    plate.globalAlpha = 1
    plate.font = '800 9px system-ui, sans-serif'
    plate.textAlign = 'center'
    // The last number is the greatest width: a longer label is squeezed to 50, within the plate's
    // 56.
    plate.fillText(label, 32, 12, 50)
  })
  surface.drawImage(badge, x - 32, y + 13, 64, 18)
}

/** Arrows lie across their slings. Where those stand closer than an arrow is long, they stand upright. */
const isCrowded = ({ players: [, , third, fourth] }: Field) =>
  !!third && !!fourth && fourth.slingX - third.slingX < 8.5 * ARROW_R

export function drawSling(surface: Surface, field: Field, n: number) {
  const player = field.players[n]!
  const { slingX: x, slingY: y, color, drag } = player
  const { left, right, peak } = getSling(player)
  const wood = once(`${color}${drag.active}`, BOX.width, BOX.up + BOX.down, plate =>
    paintWood(plate, color, drag.active),
  )
  surface.save()
  if (player.isRemote) surface.globalAlpha = 0.55
  surface.drawImage(wood, x - BOX.width / 2, y - BOX.up, BOX.width, BOX.up + BOX.down)
  // A drag can be active without a position yet. The band is then drawn at rest, though the wood
  // already has its glow.
  if (drag.active && drag.pullPos) drawPull(surface, field, player, drag.pullPos)
  else {
    surface.strokeStyle = bandOf(color)
    surface.lineWidth = 2.5
    drawBand(surface, [left, right], peak)
    if (player.ammoLeft > 0 && field.gameState === 'playing') {
      if (isCrowded(field)) drawRock(surface, peak.x, peak.y - 16, ARROW_R, -Math.PI / 2)
      else drawRock(surface, peak.x, peak.y, ARROW_R, 0)
    }
  }
  // Comes before the badge, so that a remote player's name is not faded to 0.55 along with the
  // sling.
  surface.restore()
  if (player.name) drawBadge(surface, player)
}
