import { element } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { type Arrival, nextArrival } from './arrival.ts'
import type { Spot, Terrain, Zone } from './terrain.ts'
import { populationAt, type Visit } from './visit.ts'

const TICK_MS = 1200

interface Options {
  visit: Visit
  terrain: () => Terrain
  /** What the animal is called, for those who don't see it. */
  nameOf: (emoji: string) => string
  poked: (emoji: string, x: number, y: number) => void
}

/** The animals on the page: each peeks out, looks around for a while and hides again, sooner when it is poked. */
export function play({ visit, terrain, nameOf, poked }: Options) {
  const layer = byId('game')
  const out = () => [...layer.querySelectorAll<HTMLElement>('.animal-wrapper:not([data-hiding])')]

  /** Nobody finds an animal below a button or the hint, or under the figures at the top: birds rise while they wait. */
  function coverings(): (middle: Spot) => boolean {
    const boxes = [...document.querySelectorAll('.poke-tools button, #hint')].map(part =>
      part.getBoundingClientRect(),
    )
    const bars = [...document.querySelectorAll('.poke-hud, .mp-strip')]
    const below = Math.max(0, ...bars.map(bar => bar.getBoundingClientRect().bottom))
    return ({ x, y }) =>
      y < below + 30 ||
      boxes.some(box => x > box.left - 14 && x < box.right + 14 && y > box.top - 14 && y < box.bottom + 14)
  }

  function spawnAnimal(forced?: Zone) {
    const arrival = nextArrival(terrain(), visit, forced, coverings())
    if (arrival) layer.append(new Peeker(arrival).wrapper)
  }
  /** Who comes in somebody's place: not while more than enough are out, or there would be more and more. */
  const follow = (least: number, spread: number) =>
    setTimeout(
      () => out().length <= populationAt(visit.level) && spawnAnimal(),
      least + spread * Math.random(),
    )

  class Peeker {
    readonly wrapper = element('button', 'animal-wrapper')
    private readonly animal = element('span')
    private hideTimer: ReturnType<typeof setTimeout> | undefined

    constructor(private readonly arrival: Arrival) {
      const { emoji, left, top, size, lean } = arrival
      const { wrapper, animal } = this
      wrapper.type = 'button'
      wrapper.ariaLabel = nameOf(emoji)
      wrapper.dataset.emoji = emoji
      Object.assign(wrapper.style, { left: `${left}px`, top: `${top}px`, rotate: `${lean}deg` })
      animal.style.fontSize = `${size}px`
      animal.textContent = emoji
      wrapper.append(animal)
      this.become('peeking', () => {
        this.become('idle')
        this.hideTimer = setTimeout(() => this.hide(1100, 1500), 2000 + 3400 * Math.random())
      })
      wrapper.addEventListener(
        'touchstart',
        event => {
          event.stopPropagation()
          // Another finger may rest elsewhere.
          const { clientX, clientY } = event.changedTouches[0]!
          this.poke(clientX, clientY)
        },
        { passive: true },
      )
      wrapper.addEventListener('click', event => {
        event.stopPropagation()
        // The finger's touch has counted, perhaps for an animal that stood before this one.
        if ((event as PointerEvent).pointerType === 'touch') return
        const box = wrapper.getBoundingClientRect()
        // Pressed by a key, it has no place of its own.
        if (event.detail) this.poke(event.clientX, event.clientY)
        else this.poke(box.x + box.width / 2, box.y + box.height / 2)
      })
    }

    private become(state: 'peeking' | 'idle' | 'scared' | 'hiding', ended?: () => void) {
      this.animal.className = `animal ${this.arrival.type}-type ${state}`
      this.animal.onanimationend = ended ?? null
    }

    private hide(least: number, spread: number) {
      if (!this.wrapper.isConnected) return
      this.wrapper.dataset.hiding = '1'
      this.become('hiding', () => {
        const hadFocus = document.activeElement === this.wrapper
        this.wrapper.remove()
        // Whoever plays by keys goes on with the next one.
        if (hadFocus) out()[0]?.focus({ preventScroll: true })
        follow(least, spread)
      })
    }

    private poke(x: number, y: number) {
      if (this.wrapper.dataset.hiding) return
      clearTimeout(this.hideTimer)
      this.wrapper.dataset.hiding = '1'
      this.become('scared')
      setTimeout(() => this.hide(800, 1100), 235)
      poked(this.arrival.emoji, x, y)
    }
  }

  /** One after the other, the first at once. */
  const spawnInTurn = (types: Zone[], stepMs: number) =>
    types.forEach((type, n) => {
      if (n) setTimeout(() => spawnAnimal(type), n * stepMs)
      else spawnAnimal(type)
    })

  return {
    spawnInTurn,
    clear: () => layer.replaceChildren(),
    /** From now on, somebody is always there. */
    begin() {
      spawnInTurn(['grass', 'grass', 'grass', 'grass', 'tree', 'tree', 'tree', 'sky', 'sky'], 190)
      setInterval(() => out().length < populationAt(visit.level) && spawnAnimal(), TICK_MS)
    },
  }
}
