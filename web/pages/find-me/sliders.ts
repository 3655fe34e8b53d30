/*
 * Builds a slider with two thumbs for each range and ties it to the shared filters. The filters
 * hold the only copy of the values: dragging and arrow keys both go through one setter, which
 * limits the value, stores it, redraws the slider and asks for a debounced search. The markup and
 * the wiring find each other by ids made from the range's key, so the markup has to be in the
 * document first.
 */
import { formatHeight, type Range, ranges } from '#core/find-me/filters.ts'
import { element } from '#web/frame/dom.ts'
import { debouncedLoadUsers } from './people.ts'
import { byId, filters } from './state.ts'

const SLIDER_CONFIG: Record<Range, { title: string; format?: (value: number) => string }> = {
  distance: { title: 'Distance' },
  age: { title: 'Age' },
  height: { title: 'Height', format: formatHeight },
  weight: { title: 'Weight' },
}
const ENDS = ['Min', 'Max'] as const
type End = (typeof ENDS)[number]

function markup(key: Range, title: string) {
  // The ids follow the pattern key, end, part, such as "ageMinValue"; setupDualSlider looks them
  // up by the same pattern.
  const label = (end: End) => Object.assign(element('span'), { id: `${key}${end}Value` })
  const thumb = (end: End) => {
    const made = Object.assign(element('span', 'findme-thumb'), { id: `${key}${end}Thumb`, tabIndex: 0 })
    made.role = 'slider'
    made.ariaLabel = `${end === 'Min' ? 'Minimum' : 'Maximum'} ${title.toLowerCase()}`
    return made
  }
  const fill = Object.assign(element('span', 'findme-fill'), { id: `${key}TrackFill` })
  const track = element('div', 'findme-track', fill, thumb('Min'), thumb('Max'))
  track.id = `${key}Track`
  const values = element('span', '', label('Min'), '–', label('Max'))
  return element('div', 'findme-slider', element('div', 'findme-label', title, values), track)
}

function setupDualSlider(key: Range) {
  const track = byId(`${key}Track`)
  const fill = byId(`${key}TrackFill`)
  const lower = byId(`${key}MinThumb`)
  const upper = byId(`${key}MaxThumb`)
  if (!track || !fill || !lower || !upper) return
  const thumbs = { Min: lower, Max: upper }
  const { lowest, highest } = ranges[key]
  const { format = String } = SLIDER_CONFIG[key]
  // Place of a value along the track in per cent. On a range from 0 to 200, the value 50 stands at
  // 25.
  const share = (value: number) => ((value - lowest) / (highest - lowest)) * 100

  const draw = () => {
    for (const end of ENDS) {
      const value = filters[`${key}${end}`]
      const thumb = thumbs[end]
      thumb.style.left = `${share(value)}%`
      Object.assign(thumb, { ariaValueMin: lowest, ariaValueMax: highest, ariaValueNow: value })
      thumb.ariaValueText = format(value)
      const label = byId(`${key}${end}Value`)
      if (label) label.textContent = format(value)
    }
    const [from, to] = [share(filters[`${key}Min`]), share(filters[`${key}Max`])]
    // The fill spans from the lower thumb to the upper one: shares of 25 and 75 give a left of 25%
    // and a width of 50%.
    Object.assign(fill.style, { left: `${from}%`, width: `${to - from}%` })
  }
  /** The ends never meet. */
  const set = (end: End, wanted: number) => {
    // Each end is bounded by the other, one unit away. With the minimum at 30, the maximum goes no
    // lower than 31.
    const [low, high] =
      end === 'Min' ? [lowest, filters[`${key}Max`] - 1] : [filters[`${key}Min`] + 1, highest]
    filters[`${key}${end}`] = Math.min(high, Math.max(low, Math.round(wanted)))
    draw()
    debouncedLoadUsers()
  }

  for (const end of ENDS) {
    const thumb = thumbs[end]
    thumb.addEventListener('pointerdown', event => {
      event.preventDefault()
      // Focus is set by hand so that the arrow keys work on this thumb after a drag, without the
      // page scrolling.
      thumb.focus({ preventScroll: true })
      thumb.classList.add('active')
      // One controller for each drag: aborting it takes all three document listeners away
      // together.
      const ended = new AbortController()
      const { signal } = ended
      const onMove = ({ clientX }: PointerEvent) => {
        const { left, width } = track.getBoundingClientRect()
        // Beyond the track's ends the fraction stays at 0 or 1. On a track 200 pixels wide that
        // starts at 100, a pointer at 150 gives 0.25.
        const fraction = Math.min(1, Math.max(0, (clientX - left) / width))
        set(end, lowest + fraction * (highest - lowest))
      }
      const onEnd = () => {
        thumb.classList.remove('active')
        ended.abort()
      }
      // Listening on the document keeps the drag going when the pointer leaves the small thumb.
      document.addEventListener('pointermove', onMove, { signal })
      for (const name of ['pointerup', 'pointercancel']) document.addEventListener(name, onEnd, { signal })
    })
    thumb.addEventListener('keydown', event => {
      const step = { ArrowLeft: -1, ArrowDown: -1, ArrowRight: 1, ArrowUp: 1 }[event.key]
      // Other keys, Tab among them, keep what they normally do.
      if (!step) return
      event.preventDefault()
      set(end, filters[`${key}${end}`] + step)
    })
  }
  // Shows the starting values without setting them, so no search is set off.
  draw()
}

export function initSliders() {
  const keys = Object.keys(SLIDER_CONFIG) as Range[]
  // All the markup goes in before the wiring, which gives up on a slider whose parts it can't
  // find.
  byId('sliders')?.replaceChildren(...keys.map(key => markup(key, SLIDER_CONFIG[key].title)))
  for (const key of keys) setupDualSlider(key)
}
