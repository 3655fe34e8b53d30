import { closeTopLayer, hasOpenLayer } from '#core/page/open-layers.ts'

// While something lies open over a page, the browser's Back closes it and leaves the page as it is. An entry in the
// history stands for that. It isn't taken away when what lay open closes in another way: that would call off a page that
// is on its way. Back passes over it then.

interface Step {
  /** The page answers for its own entries. */
  within?: boolean
  /** Of an entry for what lies open, and of the page's own one below it: the same number. */
  layer?: number
  beneath?: number
}
const step = () => (history.state ?? {}) as Step

/** Where the window stood before the next step. */
let last = step().layer

function addStep() {
  if (!hasOpenLayer() || step().layer) return
  last = Date.now()
  const state = { ...history.state, within: true }
  history.replaceState({ ...state, beneath: last }, '')
  history.pushState({ ...state, beneath: undefined, layer: last }, '')
}

function onStep(event: PopStateEvent) {
  const { layer, beneath } = step()
  const isBack = last !== undefined && last === beneath
  last = layer
  if (!isBack) return
  // The page is the same: nobody else has anything to do.
  event.stopImmediatePropagation()
  if (!hasOpenLayer()) return history.back()
  closeTopLayer()
  // It may have stayed, or something else lies beneath.
  setTimeout(addStep)
}

/** For the page's own window: a frame's entries would stand among those of the page around it. */
export function stepOutOfLayers() {
  if (window !== window.top) return
  window.addEventListener('lu:layers-changed', addStep)
  window.addEventListener('popstate', onStep)
}
