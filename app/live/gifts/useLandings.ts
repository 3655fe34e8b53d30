import { readonly, ref, shallowReadonly, shallowRef } from 'vue'
import { useLater } from '#ui/useLater.ts'
import { type GiftLandingEntry, isSameGift, showingOf } from './landing.ts'

/** Shows one gift after the other. */
export function useLandings() {
  const current = shallowRef<GiftLandingEntry | null>(null)
  const waiting: GiftLandingEntry[] = []
  const later = useLater()
  /** Counts the gifts that were begun: a gift that was pushed aside doesn't end the next one. */
  const turn = ref(0)

  function show(entry: GiftLandingEntry | undefined) {
    current.value = entry ?? null
    const mine = ++turn.value
    if (entry) later(() => mine === turn.value && show(waiting.shift()), showingOf(entry).ms)
  }
  function land(entry: GiftLandingEntry) {
    const shown = current.value
    if (!shown) show(entry)
    else if (isSameGift(entry, shown)) current.value = { ...shown, combo: shown.combo + 1 }
    else if (showingOf(entry).rank > showingOf(shown).rank) show(entry)
    else waiting.push(entry)
  }
  return { current: shallowReadonly(current), turn: readonly(turn), land }
}
