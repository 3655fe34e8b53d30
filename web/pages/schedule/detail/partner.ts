/*
 * Offers what can be done about the other person: write to them, report them, send a gift, rate
 * the date, copy a text. The modals are globals on window and may not be there yet; then reporting
 * and rating do nothing, and the gift shows a toast. What follows a success is handed over as a
 * callback, which closes the dialog or updates the date.
 */
import { changeDate, noteRated } from '#core/dates/own-dates.ts'
import { useToast } from '#ui/useToast.ts'
import { copyText } from '#web/frame/copy-text.ts'
import { goTo } from '#web/navigation/go-to.ts'
import { type DateItem, isDate, type ScheduleItem } from '../lists/item.ts'
import { closeDetailOf } from './detail.ts'

export const messagePartner = ({ other_user_id }: ScheduleItem) => goTo('messages', { with: other_user_id })

/** Out of a title such as "Date with Ben". */
export const getPartnerName = (title: string): string =>
  /(?:Date with|Invitation from|To)\s+(.+)/s.exec(title)?.[1] ?? 'them'

/**
 * Works for invitations as well as dates, as the name is cut from the title: "To Ana" gives "Ana".
 */
export const openReportModal = (item: ScheduleItem) =>
  window.ReportModal?.open({
    profileSecureId: item.other_user_id ?? null,
    userNickname: getPartnerName(item.title),
    onSubmitted: () => closeDetailOf(item),
  })

export function sendFlower(item: ScheduleItem) {
  if (!item.other_user_id) return
  if (!window.GiftingUtils) return useToast().show('Gift feature loading...', 'info')
  // An invitation has no gift count to raise, so it goes on without a date.
  const date = isDate(item) ? item : undefined
  void window.GiftingUtils.openGiftModal({
    receiverSecureId: item.other_user_id,
    receiverName: date?.other_user_nickname || 'your date',
    onSuccess() {
      // A missing count is taken as 0, so a first gift makes it 1.
      if (date) changeDate(date.id, { gifts_received_count: (date._raw.gifts_received_count ?? 0) + 1 })
    },
  })
}

/** Asks how a date was. The form sends the answer and tells how that went. */
export const openFeedbackModal = (item: DateItem) =>
  window.DateFeedbackModal?.open({
    scheduledDateId: item._raw.scheduled_date_id,
    otherUserNickname: item.other_user_nickname || 'your date',
    onSubmitted() {
      closeDetailOf(item)
      noteRated(item.id)
    },
  })

export async function copyToClipboard(text: string | null | undefined) {
  // Nothing to copy means no toast either.
  if (!text) return
  try {
    await copyText(text)
    useToast().show('Copied to clipboard', 'success')
  } catch (error) {
    console.error('Failed to copy:', error)
    useToast().show('Failed to copy text', 'error')
  }
}
