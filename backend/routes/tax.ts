/*
 * Takes the W-9 form and tells the caller's tax status and yearly 1099 records. Submitting checks
 * the form, hands it to the tax service and answers with the status that results.
 */
import type { Form1099Record, W9Submission } from '#core/records/tax.ts'
import { type FieldType, refuse, routes } from '../kit.ts'
import { dollars } from '../service/money.ts'
import { checkW9, taxProfileOf, taxStatus, yearOf } from '../service/tax.ts'

/**
 * The satisfies clause ties this to W9Submission: a field missing here or unknown there doesn't
 * compile.
 */
const w9 = {
  legal_first_name: 'text',
  legal_last_name: 'text',
  tax_id_type: 'text',
  tax_id: 'text',
  address_line1: 'text',
  address_line2: 'text?',
  city: 'text',
  state: 'text',
  zip_code: 'text',
  is_us_person: 'flag',
  certify: 'flag',
} as const satisfies Record<keyof W9Submission, FieldType | `${FieldType}?`>

export default routes(on => {
  on.get('/api/tax/status', ({ world, me }) => taxStatus(world, me))

  on.post('/api/tax/w9', w9, ({ world, me, body }) => {
    // Spaces and hyphens are allowed in the input, so "12-345 6789" counts as nine digits.
    const digits = body.tax_id.replace(/[\s-]/g, '')
    if (!/^\d{9}$/.test(digits)) throw refuse(400, 'The taxpayer number has nine digits.')
    if (!['ssn', 'ein'].includes(body.tax_id_type)) throw refuse(422, 'tax_id_type is neither ssn nor ein')
    if (!body.certify || !body.is_us_person)
      throw refuse(400, 'Please certify that the information is right.')
    checkW9(world, me, body as W9Submission, digits)
    return taxStatus(world, me)
  })

  on.get('/api/tax/1099/:year', ({ world, me, params }): Form1099Record => {
    const year = Number(params.year)
    const cents = taxProfileOf(world, me).earnings[year]
    // A year without earnings has no form, and neither has the current year, which isn't over yet.
    if (!cents || year >= yearOf(world)) throw refuse(404, `There is no form for ${params.year}.`)
    // Noon UTC on the last day of January after the tax year. Until then the record is in
    // preparation and issued_at is null.
    const issued = `${year + 1}-01-31T12:00:00Z`
    const isIssued = Date.parse(issued) <= world.now()
    return {
      tax_year: year,
      total_earnings_formatted: dollars(cents),
      status: isIssued ? 'issued' : 'in preparation',
      issued_at: isIssued ? issued : null,
    }
  })
})
