import { type Ref, ref } from 'vue'

/**
 * Whether a sheet holds words that somebody has written since it was opened: who closes it is asked first. Search fields
 * and the like are written again in no time.
 */
export function useTypedWords(place: Readonly<Ref<HTMLElement | null>>) {
  const atFirst = new WeakMap<HTMLTextAreaElement, string>()
  /** The question is open. */
  const isAsked = ref(false)
  return {
    isAsked,
    /** For `focusin` of the sheet. */
    onFocus({ target }: Event) {
      if (target instanceof HTMLTextAreaElement && !atFirst.has(target)) atFirst.set(target, target.value)
    },
    /** Closes it, or asks. */
    mayGo(): boolean {
      const fields = [...(place.value?.querySelectorAll('textarea') ?? [])]
      isAsked.value = fields.some(
        field => atFirst.has(field) && field.value.trim() && field.value !== atFirst.get(field),
      )
      return !isAsked.value
    },
  }
}
