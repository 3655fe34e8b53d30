/*
 * Mounts the page of examples on the element `#app`.
 */
import { createApp } from 'vue'
import ExamplesPage from './ExamplesPage.vue'

createApp(ExamplesPage).mount('#app')
