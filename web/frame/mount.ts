import { type Component, createApp } from 'vue'
import { whenParsed } from './dom.ts'

/** Starts a page's application, in a page that is swapped in as well; one that still runs is ended. */
export function mountPage(page: Component, place = '#app') {
  whenParsed(() => {
    window._luPage?.unmount()
    const app = createApp(page)
    window._luPage = app
    app.mount(place)
  })
}
