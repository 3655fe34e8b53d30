import { nextTick, watch } from 'vue'

/** Pixels from which a list and what is read of it stand side by side. */
const WIDE = 1100

/** Where one takes the place of the other, each begins where it should. `what` is being read: none, the list shows. */
export function useReadingPlace(what: () => number | null | undefined) {
  let listAt = 0
  watch(what, async (now, before) => {
    if (before == null) listAt = scrollY
    await nextTick()
    if (innerWidth < WIDE) scrollTo(0, now == null ? listAt : 0)
  })
}
