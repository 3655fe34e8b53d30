import type { ComponentOptions } from 'vue'

declare global {
  interface Window {
    /** Options that a page's application can mix in. */
    AppBase?: ComponentOptions
  }
}
