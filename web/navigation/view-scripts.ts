import { within } from '#core/time/within.ts'

/** Milliseconds that a script may take: the next view waits for it. */
const PATIENCE = 10_000

/** Scripts that make the page's single instances run once in a page's life; all others run with every view. */
const isShared = (address: string) =>
  address.startsWith('http') ||
  ['/js/shared/', '/js/call-sounds', 'siteDesignTokens'].some(part => address.includes(part))

/** Data blocks, templates and modules have a type of their own. */
const isClassic = ({ type }: HTMLScriptElement) =>
  !type || /^(text|application)\/(x-)?(java|ecma)script$/i.test(type)

/** A scope of its own, so that a script can declare the same names at its second run. */
function runEnclosed(old: HTMLScriptElement, code: string) {
  const script = document.createElement('script')
  script.textContent = `(function () {\n${code}\n})()`
  old.replaceWith(script)
}

async function textAt(address: string): Promise<string> {
  const reply = await fetch(address)
  return reply.ok ? reply.text() : ''
}

/** Runs the scripts of a view that was put into the page: the parser only runs those that it met itself. */
export async function runScripts(scripts: HTMLScriptElement[], loaded: Set<string>) {
  const ofPage: [script: HTMLScriptElement, address: string][] = []
  for (const old of scripts) {
    const address = old.getAttribute('src')
    if (address && isShared(address)) {
      if (loaded.has(address)) continue
      const script = document.createElement('script')
      for (const { name, value } of old.attributes) script.setAttribute(name, value)
      script.async = false
      loaded.add(address)
      // Without a network, for one: the next view asks for it again.
      script.onerror = () => loaded.delete(address)
      old.replaceWith(script)
    } else if (isClassic(old)) {
      if (address) ofPage.push([old, address])
      else runEnclosed(old, old.text)
    }
  }
  for (const [old, address] of ofPage)
    try {
      const code = await within(PATIENCE, textAt(address))
      if (code === undefined) console.warn('[loadView] No answer in time:', address)
      else if (code) runEnclosed(old, code)
    } catch (error) {
      console.warn('[loadView] Failed to load script:', address, error)
    }
}
