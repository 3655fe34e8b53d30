/*
 * Ties the `account` route to its lazily imported view; a key that the route table lacks fails
 * type checking.
 */
import { screens } from '../boot/route-table.ts'

export default screens({ account: () => import('./AccountView.vue') })
