export const byId = (id: string) => document.getElementById(id)

export function setText(ids: string[], text: string) {
  for (const id of ids) {
    const element = byId(id)
    if (element) element.textContent = text
  }
}

const wired = new WeakSet<Element>()

/** True once for each element: the header also starts on markup that has its handlers already. */
export function isUnwired(element: Element): boolean {
  if (wired.has(element)) return false
  wired.add(element)
  return true
}
