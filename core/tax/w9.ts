/** The form for tax information before anything is typed. What kind of number it asks for first differs. */
export const emptyW9 = () => ({
  legal_first_name: '',
  legal_last_name: '',
  tax_id: '',
  address_line1: '',
  address_line2: '',
  city: '',
  state: '',
  zip_code: '',
  is_us_person: true as const,
  certify: false,
})
