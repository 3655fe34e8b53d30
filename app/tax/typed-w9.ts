import type { W9Submission } from '#core/records/tax.ts'
import { personal } from '../session/personal.ts'

/** What was typed so far: it is still there after a look at another screen. */
export const typedW9 = personal(() => ({
  legal_first_name: '',
  legal_last_name: '',
  tax_id_type: '' as W9Submission['tax_id_type'] | '',
  tax_id: '',
  address_line1: '',
  address_line2: '',
  city: '',
  state: '',
  zip_code: '',
  is_us_person: true as const,
  certify: false,
}))
