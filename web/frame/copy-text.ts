/** Puts a text on the clipboard; rejects where the browser copies nothing. */
export async function copyText(text: string): Promise<void> {
  if (navigator.clipboard) await navigator.clipboard.writeText(text)
  else copyByHand(text)
}

/** For browsers without a clipboard interface, and for pages that may not use it; throws where nothing was copied. */
export function copyByHand(text: string) {
  const area = document.createElement('textarea')
  area.value = text
  area.style.cssText = 'position: fixed; opacity: 0'
  document.body.append(area)
  area.focus()
  area.select()
  const isCopied = document.execCommand('copy')
  area.remove()
  if (!isCopied) throw new Error('The browser copied nothing')
}
