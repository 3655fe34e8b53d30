/*
 * Maps the party screens to views that load only when their import function is called.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  parties: () => import('./PartiesView.vue'),
  'create-party': () => import('./edit/CreatePartyView.vue'),
  'party-detail': () => import('./page/PartyDetailView.vue'),
})
