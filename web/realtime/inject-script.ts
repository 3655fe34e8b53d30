/** Adds a script once: resolves when it has loaded, or at once when the page has an element with that id. */
export function injectScript(
  src: string,
  id: string,
  attributes: Partial<Pick<HTMLScriptElement, 'integrity' | 'crossOrigin'>> = {},
): Promise<void> {
  if (document.getElementById(id)) return Promise.resolve()
  return new Promise((resolve, reject) => {
    const script = Object.assign(document.createElement('script'), { id, ...attributes, src })
    script.onload = () => resolve()
    script.onerror = () => {
      console.error('[GlobalSocket] Failed to load', src)
      reject(new Error(`Failed to load ${src}`))
    }
    document.head.append(script)
  })
}
