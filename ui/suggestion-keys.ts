/**
 * For a field with a list of suggestions below it, on what holds both: the arrow keys go from one to the next, and
 * Enter in the field takes the first.
 */
export function onSuggestionKey(event: KeyboardEvent) {
  const box = event.currentTarget as HTMLElement
  const stops = [...box.querySelectorAll<HTMLElement>('input, li button')]
  const here = stops.indexOf(event.target as HTMLElement)
  const by = { ArrowDown: 1, ArrowUp: -1 }[event.key]
  if (here < 0 || stops.length < 2 || event.isComposing) return
  if (by) stops[here + by]?.focus()
  else if (event.key === 'Enter' && here === 0) stops[1]!.click()
  else return
  event.preventDefault()
}
