/** With or without a last slash. Everything else below /profile/ belongs to the person's own pages. */
const SOMEBODY = /^\/profile\/(view\/)?[0-9a-f]{32}\/?$/i
/** The console may lie where nobody looks for it. */
const CONSOLE = /^\/admin-[a-z0-9]+(?=\/)/

/** Where the site's page for an address lies. The README names the same for a deployment. */
export const fileOf = (path: string): string =>
  SOMEBODY.test(path) ? '/profile/view/index.html' : path.replace(CONSOLE, '/admin')

/** As hosts hand it on after their stream. */
const STREAM = /^\/live\/(\d+)\/?$/
const CHAT = /^\/chat\/[^/]+\/([^/]+)\/?$/
/** Screens that only the phone app has. */
const IN_THE_APP =
  /^\/(inbox|search|call-history|create-party|party\/[^/]+|schedule\/[^/]+|explorer\/[^/]+)\/?$/

/** Where the site leads somebody who asks for an address of the app; nowhere for its own. */
export function movedTo(path: string, query: string): string | undefined {
  const person = path.match(CHAT)?.[1]
  if (person) return `/messages/?with=${person}`
  const stream = path.match(STREAM)?.[1]
  if (stream) return `/live/session/?id=${stream}`
  if (IN_THE_APP.test(path)) return `/get-app/?next=${encodeURIComponent(path + query)}`
}
