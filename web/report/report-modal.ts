/*
 * Puts a dialog for reporting a person on `window.ReportModal`. `open` builds a new form each
 * time, filled in advance from a flagged message where there is one, and hands `sendForm` the
 * callbacks that name the button, tell whether the form is ready, and send it. One opening's
 * callbacks share `isUnsure`: after an unclear outcome the button asks whether to send again.
 */
import { isUnclear } from '#core/errors/unclear.ts'
import type { ReportModalOptions } from '#core/globals/modals.ts'
import { deafAtFirst } from '#core/page/deaf-at-first.ts'
import { sendReport } from '#core/person/api.ts'
import type { ModerationCategory, ReportType } from '#core/records/reports.ts'
import { element, icon } from '../frame/dom.ts'
import { direct } from '../http/direct.ts'
import { modalKind } from '../modal/kind.ts'
import { button, card, field, heading, textArea, textField } from '../modal/parts.ts'
import { sendForm } from '../modal/send.ts'

const REPORT_TYPES: { value: ReportType; label: string }[] = [
  { value: 'Scam', label: 'Scam / Fraud' },
  { value: 'Catfish', label: 'Catfish / Fake Identity' },
  { value: 'Harassment', label: 'Harassment' },
  { value: 'FakePhotos', label: 'Fake Photos' },
  { value: 'NoShow', label: 'No-Show' },
  { value: 'Other', label: 'Other' },
]

/**
 * Maps what moderation found to a reason that the select offers. The `Record` type demands an
 * entry for each category, so a new one fails to compile until it is placed here. No category
 * leads to 'FakePhotos' or 'NoShow'; people choose these themselves.
 */
const _CATEGORY_TO_REPORT_TYPE: Record<ModerationCategory, ReportType> = {
  financial_scam: 'Scam',
  financial_request: 'Scam',
  phone_sharing: 'Other',
  social_media_redirect: 'Other',
  platform_evasion: 'Other',
  contact_redirect: 'Other',
  fake_identity: 'Catfish',
  grooming: 'Harassment',
  sexual_content: 'Harassment',
  harassment: 'Harassment',
  general: 'Other',
}

function typeOf(category?: ModerationCategory | null): ReportType | '' {
  // `hasOwn` keeps inherited names such as `constructor` from counting as categories. Whatever the
  // table lacks gives the empty text, which leaves the reason open.
  return category && Object.hasOwn(_CATEGORY_TO_REPORT_TYPE, category)
    ? _CATEGORY_TO_REPORT_TYPE[category]
    : ''
}

function typeSelect(chosen: string) {
  const select = element('select', 'field')
  for (const { value, label } of [{ value: '', label: 'Select a reason...' }, ...REPORT_TYPES])
    select.add(new Option(label, value))
  // Has to follow the loop: a select takes on only a value that one of its options has. The empty
  // one selects 'Select a reason...'.
  select.value = chosen
  return select
}

const kind = Object.assign(modalKind('report-modal'), {
  REPORT_TYPES,
  _CATEGORY_TO_REPORT_TYPE,

  open({ userId, profileSecureId, userNickname, prefill, onSubmitted }: ReportModalOptions) {
    // An earlier dialog goes first, so its form and its `isUnsure` don't carry over.
    kind.close()
    const type = typeSelect(typeOf(prefill?.category))
    // Only a starting text: the person can change or delete the quotation before sending.
    const seed = prefill?.excerpt ? `Flagged message: "${prefill.excerpt}"` : ''
    const description = textArea(3, 1000, 'Describe what happened...', seed)
    const evidence = textField('Link to screenshot or evidence...')
    const submit = button('Submit Report', 'bad')
    const whom = ['Report ', element('em', '', userNickname ?? ''), ' for inappropriate behavior']

    kind._show(
      card(
        [
          heading('flag', 'Report User', whom, 'bad danger'),
          field('Report Type', element('span', 'choice', type, icon('keyboard_arrow_down'))),
          field('Description', description),
          field('Evidence URL (optional)', evidence),
        ],
        [button('Cancel', 'quiet', kind.close), submit],
      ),
    )
    /** It may have arrived, and nobody can look: only who wants to sends it twice. */
    let isUnsure = false
    const noteUnclear = (outcome: unknown) => {
      // The first unclear outcome settles it for this opening; a later failure of another kind
      // doesn't take the question back.
      if (isUnsure || !isUnclear(outcome)) return
      isUnsure = true
      deafAtFirst(submit)
    }
    const update = sendForm({
      modal: kind,
      button: submit,
      busy: 'Submitting...',
      // A function, because the answer changes while the dialog is open.
      words: () => (isUnsure ? 'Send again?' : 'Submit Report'),
      // The reason is the only thing required; description and evidence may stay blank.
      ready: () => !!type.value,
      async send() {
        // The fields are read at the moment of sending. Blank ones go out as null, and a single
        // link still travels as a list. `userId` wins over `profileSecureId`, so at most one of
        // the two identifies the person.
        const sending = sendReport(
          {
            report_type: type.value as ReportType,
            description: description.value.trim() || null,
            evidence_urls: evidence.value.trim() ? [evidence.value.trim()] : null,
            ...(userId
              ? { reported_user_id: userId }
              : profileSecureId && { reported_profile_secure_id: profileSecureId }),
          },
          direct,
        )
        // Only listens in: `catch` makes a promise of its own, and the returned `sending` still
        // rejects for `sendForm`. Being attached first, it sets `isUnsure` before the failure gets
        // there, so `words` can already answer 'Send again?'.
        sending.catch(noteUnclear)
        return sending
      },
      done: () => 'Report submitted',
      after: () => onSubmitted?.(),
      refused: 'Failed to submit report',
      unreachable: 'Network error',
      log: 'Report submit error:',
    })
    // Choosing a reason changes what `ready` answers, and nothing else here tells the form so.
    type.addEventListener('change', update)
  },
})

window.ReportModal = kind
