import { element, icon } from '#web/frame/dom.ts'

/** Signs in texts look different on every phone: these are drawn by the icon font. */
const icons: Record<string, string> = {
  '◄': 'arrow_left',
  '▶': 'play_arrow',
  '🔬': 'biotech',
  '💬': 'forum',
  '📂': 'folder_open',
  '⚖️': 'gavel',
  '🎯': 'my_location',
  '🕒': 'schedule',
  '📍': 'keep',
  '✕': 'close',
}
const anySign = new RegExp(`(${[...Object.keys(icons), '◆'].join('|')})`, 'u')

/** Nobody wants to hear "black diamond the rules black diamond". */
function drawn(sign: string) {
  if (icons[sign]) return icon(icons[sign], 'sign')
  const mark = element('span', 'small-sign', sign)
  mark.ariaHidden = 'true'
  return mark
}

/** Replaces the signs in an element's texts. */
export function drawSigns(root: HTMLElement) {
  const walk = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walk.nextNode()) texts.push(walk.currentNode as Text)
  for (const text of texts) {
    const parts = text.data.split(anySign)
    if (parts.length > 1) text.replaceWith(...parts.map((part, i) => (i % 2 ? drawn(part) : part)))
  }
}
