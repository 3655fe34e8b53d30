import { type Component, createApp } from 'vue'
import './console.css'

/** Starts a page of the console. It ends when the menu leads to another one. */
export function mountConsole(page: Component) {
  const app = createApp(page)
  app.mount('#app')
  window.AdminPJAX?.register(app)
}
