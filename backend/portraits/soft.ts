import { crc32, deflateSync } from 'node:zlib'
import { parts } from './colours.ts'

// What lies behind people is out of focus. Blurring it in the browser costs more time than all the rest of a
// photo, so it is painted small, with soft edges, and shown large.
const UNIT = 8
const WIDTH = 600 / UNIT
const HEIGHT = 800 / UNIT
const SOFT = 36

/** 0 outside, 1 inside, by the distance to an edge. */
const edge = (inside: number) => {
  const t = Math.min(1, Math.max(0, inside / SOFT + 0.5))
  return t * t * (3 - 2 * t)
}

type Cover = (x: number, y: number) => number

export class Backdrop {
  private readonly pixels = new Float32Array(WIDTH * HEIGHT * 3)

  private paint(colour: string, cover: Cover, [left, top, right, bottom]: number[] = [0, 0, 600, 800]) {
    const rgb = parts(colour)
    const within = (at: number, most: number) => Math.min(most, Math.max(0, Math.round(at / UNIT)))
    for (let row = within(top! - SOFT, HEIGHT); row < within(bottom! + SOFT, HEIGHT); row++)
      for (let column = within(left! - SOFT, WIDTH); column < within(right! + SOFT, WIDTH); column++) {
        const share = cover((column + 0.5) * UNIT, (row + 0.5) * UNIT)
        const at = (row * WIDTH + column) * 3
        for (let i = 0; i < 3; i++) this.pixels[at + i]! += (rgb[i]! - this.pixels[at + i]!) * share
      }
  }

  /** From one colour above to another below. */
  sky(top: string, bottom: string) {
    this.paint(top, () => 1)
    this.paint(bottom, (_, y) => y / 800)
  }
  rect(x: number, y: number, width: number, height: number, colour: string, opacity = 1) {
    // The difference of two edges: things thinner than the blur fade, as they do out of focus.
    const span = (at: number, from: number, size: number) => edge(at - from) - edge(at - from - size)
    this.paint(colour, (px, py) => opacity * span(px, x, width) * span(py, y, height), [
      x,
      y,
      x + width,
      y + height,
    ])
  }
  circle(x: number, y: number, radius: number, colour: string, opacity = 1) {
    this.paint(colour, (px, py) => opacity * edge(radius - Math.hypot(px - x, py - y)), [
      x - radius,
      y - radius,
      x + radius,
      y + radius,
    ])
  }
  /** A window or door with round ends. */
  arch(x: number, y: number, width: number, height: number, colour: string) {
    const r = width / 2
    const cover: Cover = (px, py) => {
      const middle = Math.min(y + height - r, Math.max(y + r, py))
      return edge(r - Math.hypot(px - x - r, py - middle))
    }
    this.paint(colour, cover, [x, y, x + width, y + height])
  }
  /** Everything below a line. */
  ground(line: (x: number) => number, colour: string) {
    this.paint(colour, (x, y) => edge(y - line(x)))
  }
  leaf(x: number, y: number, length: number, degrees: number, colour: string) {
    const turn = (degrees * Math.PI) / 180
    const half = length / 2
    // Two circles cross in the form of a leaf.
    const radius = half * 1.5
    const away = radius - half * 0.38
    const cover: Cover = (px, py) => {
      const across = (px - x) * Math.cos(turn) + (py - y) * Math.sin(turn)
      const along = (py - y) * Math.cos(turn) - (px - x) * Math.sin(turn)
      return edge(radius - Math.hypot(Math.abs(across) + away, along))
    }
    this.paint(colour, cover, [x - half, y - half, x + half, y + half])
  }

  /** As an element that fills a photo. */
  image(): string {
    const rows = Buffer.alloc(HEIGHT * (1 + WIDTH * 3))
    for (let row = 0; row < HEIGHT; row++) {
      const start = row * (1 + WIDTH * 3)
      rows[start] = 1
      for (let i = 0; i < WIDTH * 3; i++) {
        const value = (n: number) => Math.round(this.pixels[row * WIDTH * 3 + n]!)
        rows[start + 1 + i] = (value(i) - (i < 3 ? 0 : value(i - 3))) & 255
      }
    }
    const png = Buffer.concat([
      Buffer.from('89504e470d0a1a0a', 'hex'),
      chunk('IHDR', Buffer.from([0, 0, 0, WIDTH, 0, 0, 0, HEIGHT, 8, 2, 0, 0, 0])),
      chunk('IDAT', deflateSync(rows)),
      chunk('IEND', Buffer.alloc(0)),
    ])
    return `<image width="600" height="800" preserveAspectRatio="none" href="data:image/png;base64,${png.toString('base64')}"/>`
  }
}

function chunk(name: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(name), data])
  const around = Buffer.alloc(8)
  around.writeUInt32BE(data.length, 0)
  around.writeUInt32BE(crc32(body), 4)
  return Buffer.concat([around.subarray(0, 4), body, around.subarray(4)])
}
