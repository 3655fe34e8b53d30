import { updateUrlParam } from '../start/address.ts'

/** `isStep`: the browser has gone to the form's own entry of its history, and gets no other one. */
export function openCreatePartyModal({ isStep = false } = {}) {
  if (!isStep) updateUrlParam('create')
}
