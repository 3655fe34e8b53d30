import type { Form1099Record } from '#core/records/tax.ts'

/**
 * The forms of the three years before this one, as far as there are any; the latest comes first. Fails when none came
 * and a year was refused for another reason than that it has no form.
 */
export async function loadForms(): Promise<Form1099Record[]> {
  const tax = window.TaxComplianceUtils
  if (!tax) return []
  const year = new Date().getFullYear()
  const replies = await Promise.allSettled([year - 1, year - 2, year - 3].map(past => tax.get1099(past)))
  const forms = replies.flatMap(reply => (reply.status === 'fulfilled' && reply.value) || [])
  const failure = replies.find(reply => reply.status === 'rejected' && reply.reason?.status !== 404)
  if (!forms.length && failure) throw (failure as PromiseRejectedResult).reason
  return forms
}

export const dayOf = (time: string) =>
  new Date(time).toLocaleDateString([], { month: 'short', day: 'numeric', year: 'numeric' })
