import { world } from '../kit/world.ts'
import { drawSky, drawVilla, VILLA } from './villa.ts'

/** The villa by night around the papers; a flash of lightning answers great moments. */
export const place = world((surface, width, height, isLit) => {
  drawSky(surface, width, height, { x: width * 0.92, y: height * 0.05 }, isLit)
  const scale = Math.min(width / VILLA.width, (0.62 * height) / VILLA.height)
  surface.translate((width - VILLA.width * scale) / 2, height - (VILLA.height - 4) * scale)
  surface.scale(scale, scale)
  drawVilla(surface, isLit)
})
