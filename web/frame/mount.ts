import { type Component, createApp } from 'vue'
import { whenParsed } from './dom.ts'

/** Starts a page's application, in a page that is swapped in as well; one that still runs is ended. */
export function mountPage(page: Component, place = '#app') {
  const start = () => {
    window._luPage?.unmount()
    const app = createApp(page)
    window._luPage = app
    app.mount(place)
  }
  if (document.readyState === 'loading') whenParsed(start)
  // The address of a page that is swapped in follows right after its scripts, and its query says what it is to do.
  else setTimeout(start)
}
