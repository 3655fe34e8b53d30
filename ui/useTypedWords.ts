import { type Ref, ref, watch } from 'vue'
import { typedWords } from '#core/page/typed-words.ts'

/** Keeps a sheet from taking along what somebody has written in it. */
export function useTypedWords(place: Readonly<Ref<HTMLElement | null>>) {
  const { onFocus, areIn } = typedWords()
  /** The question is open. */
  const isAsked = ref(false)
  // It may have been sent meanwhile, and closed.
  watch(place, isThere => {
    if (!isThere) isAsked.value = false
  })
  return {
    isAsked,
    /** For `focusin` of the sheet. */
    onFocus,
    /** Closes it, or asks. */
    mayGo(): boolean {
      isAsked.value = areIn(place.value)
      return !isAsked.value
    },
  }
}
