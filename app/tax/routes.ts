/*
 * Names the two tax screens, each loaded by its own import.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  'tax-profile': () => import('./TaxProfileView.vue'),
  'tax-documents': () => import('./TaxDocumentsView.vue'),
})
