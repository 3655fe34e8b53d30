import { nextTick, type WatchSource, watch } from 'vue'

/**
 * Keeps the row that was pressed last where it is seen while `changes` add or remove something above it: not every
 * phone does that by itself. Give the returned function each touch, and the screen `overflow-anchor: none`.
 */
export function useSteadyRow(changes: WatchSource[]) {
  let row: Element | null = null
  watch(changes, async () => {
    if (!row?.isConnected) return
    const before = row.getBoundingClientRect().top
    await nextTick()
    const view = row.closest('.view')
    if (view && row.isConnected) view.scrollTop += row.getBoundingClientRect().top - before
  })
  return ({ target }: Event) => {
    row = (target as Element).closest('li')
  }
}
