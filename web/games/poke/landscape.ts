import { quality, sizeCanvas } from '../kit/canvas.ts'
import { byId } from '../kit/dom.ts'
import { analyzeTerrain, CELL, noTerrain, plainTerrain, type Terrain, type Zone } from './terrain.ts'
import { THEMES } from './themes.ts'

/** Smaller changes of the window leave everything as it is. */
const SAME_SIZE = 24
const RESIZE_REST_MS = 300

const TILES: Record<Zone, [fill: string, border: string]> = {
  tree: ['rgba(0, 210, 70, 0.38)', 'rgba(0, 255, 80, 0.55)'],
  grass: ['rgba(170, 170, 170, 0.38)', 'rgba(200, 200, 200, 0.5)'],
  sky: ['rgba(100, 160, 255, 0.28)', 'rgba(120, 180, 255, 0.45)'],
}

interface Options {
  /** The old terrain is gone: nobody can stay on it. */
  cleared: () => void
  /** The new one is there. */
  mapped: (isSwitch: boolean) => void
}

/** The photo, what it shows where, and the map of that. */
export function landscape({ cleared, mapped }: Options) {
  const [photoCanvas, mapCanvas] = [
    byId<HTMLCanvasElement>('bgCanvas'),
    byId<HTMLCanvasElement>('zoneCanvas'),
  ]
  const photoSurface = photoCanvas.getContext('2d', { willReadFrequently: true })!
  const mapSurface = mapCanvas.getContext('2d')!
  const [overlay, veil, message] = [byId('themeLoading'), byId('loadVeil'), byId('loadMsg')]
  let [width, height] = [innerWidth, innerHeight]
  let terrain = noTerrain()
  let currentThemeIdx = 0
  /** The last photo that arrived, so that a phone that is turned asks for nothing. */
  let photo: HTMLImageElement | undefined
  let loads = 0

  const sizeCanvases = (scale: number) => {
    for (const canvas of [photoCanvas, mapCanvas]) sizeCanvas(canvas, width, height, scale)
  }
  // Nothing is drawn in frames here: the quality is the one that was kept.
  const picture = quality('pokePerf', ({ scale }) => sizeCanvases(scale))

  /** Covers the window; what is too high is cut off at the top, so that the ground stays in view. */
  function drawBg(image: HTMLImageElement) {
    const scale = Math.max(width / image.naturalWidth, height / image.naturalHeight)
    const [w, h] = [image.naturalWidth * scale, image.naturalHeight * scale]
    photoSurface.clearRect(0, 0, width, height)
    photoSurface.drawImage(image, (width - w) / 2, height - h, w, h)
  }

  function drawMap({ cells }: Terrain, outlined: boolean) {
    mapSurface.clearRect(0, 0, width, height)
    mapSurface.lineWidth = 0.8
    for (const { cx, cy, zone } of cells) {
      const [fill, border] = TILES[zone]
      mapSurface.fillStyle = fill
      mapSurface.fillRect(cx, cy, CELL - 1, CELL - 1)
      if (!outlined) continue
      mapSurface.strokeStyle = border
      mapSurface.strokeRect(cx + 0.5, cy + 0.5, CELL - 2, CELL - 2)
    }
  }

  function readPhoto(): Terrain {
    const { width: across, height: down } = photoCanvas
    const { data } = photoSurface.getImageData(0, 0, across, down)
    const { scale } = picture
    return analyzeTerrain(width, height, (x, y) => {
      const column = Math.min(Math.round(x * scale), across - 1)
      const row = Math.min(Math.round(y * scale), down - 1)
      const at = 4 * (row * across + column)
      return [data[at]!, data[at + 1]!, data[at + 2]!]
    })
  }

  const isShown = (index: number) => !!photo?.src.endsWith(THEMES[index]!.image)

  async function load(index: number) {
    if (isShown(index)) return photo
    const image = new Image()
    image.src = THEMES[index]!.image
    try {
      await image.decode()
    } catch {
      return
    }
    return image
  }

  function lift() {
    if (veil.classList.contains('fade')) return
    veil.classList.add('fade')
    setTimeout(() => veil.remove(), 520)
  }

  async function loadTheme(index: number, isSwitch: boolean) {
    const mine = ++loads
    currentThemeIdx = index
    if (isSwitch) {
      overlay.textContent = 'Mapping new terrain...'
      overlay.classList.add('show')
      terrain = noTerrain()
      cleared()
    }
    const image = await load(index)
    // The window has changed again, or another landscape was chosen meanwhile.
    if (mine !== loads) return
    if (image) {
      photo = image
      drawBg(image)
      // The photo is seen before the processor is busy with it.
      await new Promise(done => setTimeout(done, isSwitch ? 40 : 30))
      if (mine !== loads) return
      terrain = readPhoto()
    } else {
      message.textContent = 'Image error — fallback zones'
      terrain = plainTerrain(width, height)
      // The last landscape stays; a window of another size has wiped it away.
      if (photo) drawBg(photo)
    }
    drawMap(terrain, !!image)
    lift()
    overlay.classList.remove('show')
    overlay.textContent = ''
    mapped(isSwitch)
  }

  let resized: ReturnType<typeof setTimeout> | undefined
  addEventListener('resize', () => {
    clearTimeout(resized)
    resized = setTimeout(() => {
      if (Math.abs(innerWidth - width) < SAME_SIZE && Math.abs(innerHeight - height) < SAME_SIZE) return
      ;[width, height] = [innerWidth, innerHeight]
      sizeCanvases(picture.scale)
      void loadTheme(currentThemeIdx, true)
    }, RESIZE_REST_MS)
  })

  return {
    loadTheme,
    /** The chosen one is not when its photo could not be had: whoever chooses it again tries again. */
    isShown,
    get terrain() {
      return terrain
    },
    get currentThemeIdx() {
      return currentThemeIdx
    },
  }
}
export type Landscape = ReturnType<typeof landscape>

/** Shows what the game has read from the photo. */
export function toggleMap() {
  const isOn = byId('zoneCanvas').classList.toggle('shown')
  byId('mapBtn').ariaPressed = String(isOn)
  byId('mapLegend').classList.toggle('hidden', !isOn)
}
