/**
 * Whether a sheet or dialog holds words that somebody has written since it was opened: who closes it is asked first. Search
 * fields and the like are written again in no time.
 */
export function typedWords() {
  const atFirst = new WeakMap<HTMLTextAreaElement, string>()
  return {
    /** For its `focusin`. */
    onFocus({ target }: Event) {
      if (target instanceof HTMLTextAreaElement && !atFirst.has(target)) atFirst.set(target, target.value)
    },
    areIn: (place: HTMLElement | null) =>
      [...(place?.querySelectorAll('textarea') ?? [])].some(
        field => atFirst.has(field) && !!field.value.trim() && field.value !== atFirst.get(field),
      ),
  }
}
