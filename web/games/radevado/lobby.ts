/*
 * Shows the game's name in two words on a still dawn landscape, with four birds that flap through
 * the gap between them. `lobbyScene` gets three functions: one lays out and paints the still part,
 * one names the lane, one moves and stamps the birds. They share `place` and `birds`, which the
 * first one sets, so it has to run before the others.
 */
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { picture, type Surface } from '../kit/paint.ts'
import { tilt } from './bird.ts'
import { type BirdPictures, birdPictures, stampBird } from './bird-picture.ts'
import { TINTS } from './bot.ts'
import { painter } from './draw.ts'
import { drawSky, skyAt } from './sky.ts'
import { drawWord, wordWidth } from './title.ts'

const WORDS = ['RADE', 'VADO'] as const
/**
 * In letters, not pixels: `layout` multiplies by the letter's size. The 0.2 is slack at the sides.
 */
const WIDEST = Math.max(...WORDS.map(wordWidth)) + 0.2
/** Height of the line above the title, and of the haze above the lobby's words. */
const EYEBROW = 26
const HAZE = 22
const DAWN = skyAt(0)

function layout({ width, height, free }: Stage) {
  const onDesk = free.width < width
  const room = (onDesk ? 0.62 * free.height : free.height - HAZE) - EYEBROW
  // Because a letter is at most room / 2.75, at least 0.65 of a letter is left for the gap below.
  // A room of 352 allows 128, and then the gap is 352 - 268.8 = 83.2.
  const letter = Math.min((0.84 * free.width) / WIDEST, room / 2.75, 150)
  // The birds fly between the two words.
  const gap = Math.min(letter, room - 2.1 * letter)
  const top = free.y + EYEBROW + (onDesk ? 0.12 * free.height : (room - 2 * letter - gap) / 2)
  const at = (word: string) => free.x + (free.width - wordWidth(word) * letter) / 2
  // The lane keeps 0.12 of a letter below the first word and 0.08 above the second.
  const lane = { x: 0, y: top + 1.12 * letter, width: free.x + free.width, height: gap - 0.2 * letter }
  return {
    letter,
    top,
    second: top + letter + gap,
    at,
    lane,
    ground: onDesk ? height : free.y + free.height + 24,
  }
}

/** Lengths in those of the lane, times in seconds. */
const SPEED = 0.17
const PULL = 3.4
/**
 * Replaces the speed. It lifts a bird by 1.15² / (2 * 3.4), about 0.19 of the lane, so from 0.66
 * to about 0.47.
 */
const FLAP = -1.15

/** The game's name is a pipe, and birds thread it. */
export function playLobby() {
  // The one without a tint is gold like the player's. Different heights and speeds keep the four
  // from flapping in step.
  const flock = [undefined, ...TINTS.slice(0, 3)].map((tint, n) => ({
    tint,
    x: 0.74 - 0.2 * n,
    y: 0.4 + 0.1 * (n % 3),
    vy: 0.3 - 0.5 * (n % 2),
    flapAt: 0,
  }))
  let clock = 0
  let place: ReturnType<typeof layout>
  let birds: BirdPictures

  function drawPlace(surface: Surface, stage: Stage) {
    place = layout(stage)
    const { letter, top, second, at, ground } = place
    birds = birdPictures(0.22 * place.lane.height)
    drawSky(surface, stage.width, ground, DAWN)
    const far = { width: stage.width, height: ground, at: 0 }
    const scene = picture(stage.width, ground, layer => {
      const brush = painter()
      // The layer's transform tells its scale, so the clouds are made as fine as the layer.
      brush.size(far.width, far.height, layer.getTransform().a)
      brush.drawPlace(layer, far, DAWN, 0)
    })
    surface.drawImage(scene, 0, 0, stage.width, ground)
    drawWord(surface, WORDS[0], at(WORDS[0]), top, letter)
    drawWord(surface, WORDS[1], at(WORDS[1]), second, letter)
  }

  lobbyScene({
    place: drawPlace,
    playsIn: () => place.lane,
    play(surface, _, ms) {
      const { lane } = place
      const dt = ms / 1000
      clock += ms
      for (const bird of flock) {
        bird.x += SPEED * dt
        if (bird.x > 1.1) bird.x = -0.1
        bird.vy += PULL * dt
        bird.y += bird.vy * dt
        // The check for falling keeps a bird that has just flapped, but is still below 0.66, from
        // flapping again in the next frame.
        if (bird.vy > 0 && bird.y > 0.66) Object.assign(bird, { vy: FLAP, flapAt: clock })
        const [x, y] = [lane.x + bird.x * lane.width, lane.y + bird.y * lane.height]
        stampBird(surface, birds, { x, y, rot: tilt(0.8 * bird.vy) }, clock - bird.flapAt, bird.tint)
      }
    },
  })
}
