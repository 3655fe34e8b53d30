import type { Form1099Record } from '../records/tax.ts'

/**
 * The forms of the three years before this one, as far as there are any; the latest comes first. Fails when none came
 * and a year was refused for another reason than that it has no form.
 */
export async function yearlyForms(
  read: (year: number) => Promise<Form1099Record>,
): Promise<Form1099Record[]> {
  const year = new Date().getFullYear()
  const replies = await Promise.allSettled([year - 1, year - 2, year - 3].map(past => read(past)))
  const forms = replies.flatMap(reply => (reply.status === 'fulfilled' && reply.value) || [])
  const failure = replies.find(reply => reply.status === 'rejected' && reply.reason?.status !== 404)
  if (!forms.length && failure) throw (failure as PromiseRejectedResult).reason
  return forms
}

export const dayOf = (time: string) =>
  new Date(time).toLocaleDateString([], { month: 'short', day: 'numeric', year: 'numeric' })
