/** A new element: `element('p', 'type-small', 'text', child)`. Texts are never read as markup. */
export function element<K extends keyof HTMLElementTagNameMap>(
  tag: K,
  className = '',
  ...children: (Node | string)[]
): HTMLElementTagNameMap[K] {
  const made = document.createElement(tag)
  if (className) made.className = className
  made.append(...children)
  return made
}

/** An icon of the icon font, silent for screen readers. */
export function icon(name: string, className = ''): HTMLSpanElement {
  const made = element('span', `material-symbols-outlined ${className}`.trim(), name)
  made.ariaHidden = 'true'
  return made
}

/** Runs once the document is parsed: at once on a page that was swapped in, since the event is long past there. */
export function whenParsed(run: () => void) {
  if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', run, { once: true })
  else run()
}
