import { reactive } from 'vue'
import type { Party, PartyGiftItem } from '#core/records/parties.ts'
import { emptyForm, type Fault } from './form.ts'

export const STEPS = 4

/** The form of a party. It is there for as long as the page, so that a save goes on when it is closed. */
export const editing = reactive({
  showCreateModal: false,
  /** From 1 on. */
  createStep: 1,
  /** A save runs. */
  createSubmitting: false,
  /** The photo or video that is on its way after it, from 1 on. */
  sending: 0,
  /** The party that is changed; none for a new one. */
  editingPartyId: null as Party['party_id'] | null,
  createForm: emptyForm(),
  /** As the service has it, or as a new one begins. */
  before: emptyForm(),
  /** What keeps the step from being left. */
  faults: [] as Fault[],
  /** How often that was said. */
  refusals: 0,
  /** The gift that the party has asked for so far. */
  editingGift: null as PartyGiftItem | null,
  /** The party has a picture already. */
  hasPicture: false,
  /** The form has what its host wrote another time. */
  isRecalled: false,
})
