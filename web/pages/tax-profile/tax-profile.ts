import { reactive, shallowReactive } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import { reading } from '#core/page/reading.ts'
import type { W9Submission } from '#core/records/tax.ts'
import { submitting } from '#core/tax/own-w9.ts'
import { emptyW9 } from '#core/tax/w9.ts'
import { useToast } from '#ui/useToast.ts'

export const page = shallowReactive({
  isLoading: true,
  /** Nobody could tell who is here. */
  isFailed: false,
  isSaving: false,
  /** Something in the form hasn't been submitted. */
  isEdited: false,
})

export const form = reactive<W9Submission>({ ...emptyW9(), tax_id_type: 'ssn' })

const OPEN = { text: 'Submit W-9 information before reaching the annual cash-out gate.', tone: undefined }
const looks: Record<string, { text: string; tone?: 'good' | 'warn' | 'bad' }> = {
  verified: { text: 'Your W-9 verification is complete.', tone: 'good' },
  pending: { text: 'Verification is in progress. Cashouts stay blocked until approval.', tone: 'warn' },
  failed: { text: 'Verification failed. Submit corrected information and try again.', tone: 'bad' },
}
export const lookOf = (status: string) => looks[status] ?? OPEN

/** The form may be sent from another device. */
export const ownStatus = reading(async () => window.TaxComplianceUtils!.getTaxStatus())

export async function start() {
  page.isFailed = false
  if (!(await window.ProfileCache?.ensureAuthenticated())) {
    // Otherwise the sign-in is on its way.
    page.isFailed = !window.ProfileCache?._redirecting
    return
  }
  await ownStatus.read()
  page.isLoading = false
}

/** The backend says what is wrong with the form. */
export async function submit() {
  const tax = window.TaxComplianceUtils
  if (page.isSaving || !tax) return
  page.isSaving = true
  try {
    const sent = JSON.stringify(form)
    await submitting(ownStatus, () => tax.submitW9({ ...form }))
    useToast().show('W-9 submitted for verification', 'success')
    // Not for whoever looks at the screen next, unless it was corrected meanwhile.
    page.isEdited = JSON.stringify(form) !== sent
    if (!page.isEdited) Object.assign(form, { tax_id: '', certify: false })
    await ownStatus.read()
  } catch (error) {
    useToast().show(failureText(error, 'W-9 submission failed'), 'error')
  } finally {
    page.isSaving = false
  }
}
