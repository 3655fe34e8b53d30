import { element } from '#web/frame/dom.ts'
import { picture } from '../kit/paint.ts'
import { WORLD } from './arena.ts'
import type { Camera } from './camera.ts'
import type { View } from './draw.ts'
import { drawLeaves } from './garden.ts'

const grounds = new Map<Element, HTMLElement>()

/** The style sheet lays the leaves out. Not a canvas: browsers without a graphics chip copy one whenever it moves. */
function drawLeavesOnce() {
  const bed = WORLD / 2
  picture(bed, bed, surface => drawLeaves(surface, bed, bed), 1).toBlob(
    leaves => {
      if (leaves)
        document.documentElement.style.setProperty('--leaves', `url(${URL.createObjectURL(leaves)})`)
    },
    'image/jpeg',
    0.9,
  )
}

/** Puts the garden below a picture of the arena. It is a layer that only moves: in a frame, nothing of it is drawn. */
export function layGround(below: Element, { x, y, zoom }: Camera, { at }: View) {
  if (!grounds.size) drawLeavesOnce()
  const ground = grounds.get(below) ?? element('div', 'arena-ground')
  grounds.set(below, ground)
  if (!ground.isConnected) below.prepend(ground)
  ground.style.transform = `translate(${at.x - x * zoom}px, ${at.y - y * zoom}px) scale(${zoom})`
}
