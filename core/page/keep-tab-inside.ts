const STOPS =
  'a[href], button:not(:disabled), input:not(:disabled), select:not(:disabled), textarea:not(:disabled), [tabindex="0"]'

/** Leads the Tab key from a dialog's last control to its first, and with Shift the other way round. */
export function keepTabInside(dialog: HTMLElement, event: KeyboardEvent) {
  if (event.key !== 'Tab') return
  const stops = [...dialog.querySelectorAll<HTMLElement>(STOPS)].filter(stop => stop.getClientRects().length)
  const [edge, next] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]]
  const { activeElement } = document
  if (activeElement !== edge && activeElement !== dialog && dialog.contains(activeElement)) return
  event.preventDefault()
  next?.focus()
}
