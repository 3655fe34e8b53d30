/** With or without a last slash. Everything else below /profile/ belongs to the person's own pages. */
const SOMEBODY = /^\/profile\/(view\/)?[0-9a-f]{32}\/?$/i

/** Where the site's page for an address lies. The README names the same for a deployment. */
export const fileOf = (path: string): string => (SOMEBODY.test(path) ? '/profile/view/index.html' : path)
