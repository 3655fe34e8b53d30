import icon from './pictures/icon.svg?raw'

/** The page's sign in the browser's tabs, and the class for pages that show the game in a frame. */
export function dressPage() {
  const root = document.documentElement
  root.classList.toggle('embedded', window.parent !== window)
  document
    .querySelector('link[rel="icon"]')
    ?.setAttribute('href', `data:image/svg+xml,${encodeURIComponent(icon)}`)
}
