import { type Component, createApp } from 'vue'
import { whenParsed } from './dom.ts'

/**
 * Starts a page's application. A page that is swapped in takes the place of another one, the same one perhaps, whose
 * markup is gone while its timers and listeners live on: that one is ended.
 */
export function mountPage(page: Component, place = '#app') {
  whenParsed(() => {
    window._luPage?.unmount()
    const app = createApp(page)
    window._luPage = app
    app.mount(place)
  })
}
