import type { W9Submission } from '#core/records/tax.ts'
import { emptyW9 } from '#core/tax/w9.ts'
import { personal } from '../session/personal.ts'

/** What was typed so far: it is still there after a look at another screen. */
export const typedW9 = personal(() => ({
  ...emptyW9(),
  tax_id_type: '' as W9Submission['tax_id_type'] | '',
}))
