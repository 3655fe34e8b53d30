/*
 * Checks how refusalOf words a failed request: a field named by a 422 reply, the service's own
 * sentence, or the fallback text.
 */
import { expect, test } from 'vitest'
import { refusalOf } from './refusal.ts'

test('says which field the service did not like', () => {
  // An index after the field is ignored, and a detail of 101 characters gives way to the fallback.
  const cases: [status: number, detail: unknown, text: string][] = [
    [422, [{ loc: ['body', 'max_guests'] }], 'Please check the "max guests" field'],
    [422, [{ loc: ['body', 'vibe_tags', 2] }], 'Please check the "vibe tags" field'],
    [422, [{ loc: ['body'] }], 'Failed'],
    [409, 'Party date and time must be in the future', 'Party date and time must be in the future'],
    [400, 'x'.repeat(101), 'Failed'],
    [500, 'Internal Server Error', 'Failed'],
  ]
  for (const [status, detail, text] of cases)
    expect(refusalOf(Object.assign(new Error('Request failed'), { status, detail }), 'Failed')).toBe(text)
})
