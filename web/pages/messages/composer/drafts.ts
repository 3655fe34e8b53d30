import { nextTick, shallowReactive, shallowRef } from 'vue'
import type { ConversationSummary, ReplyPreview } from '#core/records/chat.ts'
import { userIdOf } from '#core/session/claims.ts'
import { chatTabKeys } from '#core/storage/chat.ts'
import { storedToken } from '#web/session/tokens.ts'
import type { KeptEmoticon } from './emoticons.ts'
import { KeptMap } from './kept-map.ts'

/** Whom something is for. */
export type Partner = Readonly<ConversationSummary>

/** What somebody has begun in one conversation. */
interface Draft {
  messageText: string
  /** What it answers. */
  replyToMessage: ReplyPreview | null
  /** Emoticons in it that its writer didn't want as emoji. */
  keptEmoticons: readonly KeptEmoticon[]
  /** The next file or voice note can be looked at or heard once. */
  selfDestructMode: boolean
  // Of an invitation to a date.
  scheduleDateTime: string
  scheduleLocationName: string
  scheduleMessage: string
}
const blank: Readonly<Draft> = {
  messageText: '',
  replyToMessage: null,
  keptEmoticons: [],
  selfDestructMode: false,
  scheduleDateTime: '',
  scheduleLocationName: '',
  scheduleMessage: '',
}

/**
 * By the partner's id: nobody finds in one chat what was meant for another. They wait for whoever goes to another page,
 * or loads this one anew.
 */
const drafts = shallowReactive(
  new KeptMap<Readonly<Draft>>(sessionStorage, chatTabKeys.siteDrafts + userIdOf(storedToken())),
)
const keyOf = (partner: Pick<Partner, 'other_user_id'>) => String(partner.other_user_id)

export const draftFor = (partner: Pick<Partner, 'other_user_id'> | null): Readonly<Draft> =>
  (partner && drafts.get(keyOf(partner))) || blank
export function changeDraft(partner: Pick<Partner, 'other_user_id'> | null, change: Partial<Draft>) {
  if (partner) drafts.set(keyOf(partner), { ...draftFor(partner), ...change })
}

/** The composer's field, while a conversation is open. */
export const messageInput = shallowRef<HTMLTextAreaElement | null>(null)
export const focusComposer = async () => {
  await nextTick()
  messageInput.value?.focus()
}

/** Puts a text into the field for the person to send, beside what they have written already. */
export function suggest(partner: Pick<Partner, 'other_user_id'>, text: string) {
  const { messageText } = draftFor(partner)
  changeDraft(partner, { messageText: messageText.trim() ? `${messageText}\n${text}` : text })
  void focusComposer()
}
