/*
 * Draws the player's car at its fixed spot, from pictures that are painted once when ownCar is
 * called. The function it returns keeps two eased values between frames, the lean and the pull of
 * nitro, so it has to be called once a frame with the time that has passed. Everything else
 * follows from the race as it stands.
 */
import { clamp, ease } from '../../kit/numbers.ts'
import { gradient, picture, type Surface } from '../../kit/paint.ts'
import type { Race } from '../race.ts'
import { MAX_SPEED } from '../tuning.ts'
import { drawCar, ownPicture } from './cars.ts'
import { ownSpot, type View } from './project.ts'

/**
 * Evenly spaced by 0.5 and in rising order, which the choice of a picture below counts on.
 */
const YAWS = [-1, -0.5, 0, 0.5, 1]
/** Of the road's half-width. */
const OWN_W = 0.2026

const flame = () =>
  picture(
    24,
    64,
    surface => {
      surface.fillStyle = gradient(
        surface,
        [0, 0, 0, 64],
        [0, 'rgba(207, 250, 254, 0.95)'],
        [0.25, 'rgba(34, 211, 238, 0.85)'],
        [0.6, 'rgba(236, 19, 128, 0.6)'],
        [1, 'rgba(236, 19, 128, 0)'],
      )
      surface.beginPath()
      surface.moveTo(3, 0)
      surface.quadraticCurveTo(0, 30, 12, 64)
      surface.quadraticCurveTo(24, 30, 21, 0)
      surface.fill()
    },
    2,
  )

/** The player's car at the foot of the screen; it leans into what the hands want. */
export function ownCar() {
  const [plain, boosted] = [false, true].map(boosts => YAWS.map(yaw => ownPicture(yaw, boosts)))
  const tongue = flame()
  let [lean, pull] = [0, 0]

  return (surface: Surface, race: Race, view: View, now: number, ms: number) => {
    const { player, input, phase } = race
    const { x, y, w } = ownSpot(view)
    const half = OWN_W * w
    const high = 0.82 * half
    lean = ease(lean, phase === 'playing' ? input.steer : 0, ms / 70)
    // Under nitro it pulls away from us.
    pull = ease(pull, player.nitroActive ? 1 : 0, ms / 220)
    surface.save()
    const isOff = Math.abs(player.x) > 1 && player.speed > 0
    const bob = Math.sin(now / 90) * (player.speed / MAX_SPEED) * 1.2
    const jolt = isOff ? (race.random() - 0.5) * 4 : 0
    // Moving comes before scaling and turning, so the car shrinks and tilts about its wheels. At
    // full pull on a view 900 high it sits 14.4 pixels further up and is 6% smaller.
    surface.translate(x, y + bob + jolt - 0.016 * pull * view.height)
    surface.scale(1 - 0.06 * pull, 1 - 0.06 * pull)
    surface.rotate(0.07 * lean + Math.sin((0.9 - player.spin) * 14) * 0.35 * player.spin)
    // The race's clock decides how long the car blinks, the frame's clock the beat: 120 ms solid,
    // 120 ms faint.
    if (phase === 'playing' && race.now() < player.crashedUntil && Math.floor(now / 120) % 2)
      surface.globalAlpha = 0.45
    if (player.nitroActive)
      for (const side of [-0.36, 0.36]) {
        const long = high * (0.5 + 0.5 * race.random())
        // The flames start at the exhausts, which the picture has at 36 of its 100 units from the
        // middle. Drawn before the car, they stay behind it.
        surface.drawImage(tongue, side * half - 0.13 * half, -0.16 * half, 0.26 * half, long)
      }
    const pictures = player.nitroActive ? boosted! : plain!
    // Rounds the lean to the nearest of the five pictures: -1 gives 0, 0.3 gives 3 (yaw 0.5), 1
    // gives 4. The clamp keeps the index within the list.
    drawCar(surface, pictures[Math.round(clamp(lean, -1, 1) * 2) + 2]!, 0, 0, half)
    surface.restore()
  }
}
