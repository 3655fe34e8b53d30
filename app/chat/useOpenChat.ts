/*
 * Builds one open chat from its parts and decides how they affect each other. A reload of the
 * thread ends in onRead, which scrolls or flags news, flushes what waits to be sent and asks for
 * everything that goes with the messages; a live message takes the shorter way through onMessage.
 * Sending goes from the draft through the sending part, whose callbacks close the search, scroll
 * down and tell the inbox. The parts share the same thread, partner and sending objects. The
 * screen provides the result once, and its components get it with useChat.
 */
import { computed, type InjectionKey, inject, nextTick, provide, ref, type ShallowRef, watch } from 'vue'
import { useRoute } from 'vue-router'
import { markConversationRead } from '#core/chat/api.ts'
import { previewTextForMessage } from '#core/chat/preview.ts'
import { isCovered } from '#core/page/inert.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import { useToast } from '#ui/useToast.ts'
import { showSent } from '../inbox/own-conversations.ts'
import { useHaptics } from '../native/haptics.ts'
import { useProfileSheet } from '../person/useProfileSheet.ts'
import { useProfile } from '../session/useProfile.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import { useChallenge } from './actions/useChallenge.ts'
import { useChatCalls } from './actions/useChatCalls.ts'
import { useChatGifts } from './actions/useChatGifts.ts'
import { useDateInvitation } from './actions/useDateInvitation.ts'
import { useRisk } from './actions/useRisk.ts'
import { useSendLater } from './actions/useSendLater.ts'
import { useVoiceMessages } from './compose/useVoiceMessages.ts'
import { useChatSafety } from './safety/useChatSafety.ts'
import { withEmoji } from './sending/emoticons.ts'
import { useAttachments } from './sending/useAttachments.ts'
import { useDraft } from './sending/useDraft.ts'
import { useSending } from './sending/useSending.ts'
import { useTyping } from './sending/useTyping.ts'
import { useLiveThread } from './thread/useLiveThread.ts'
import { useMessageActions } from './thread/useMessageActions.ts'
import { useReading } from './thread/useReading.ts'
import { useThread } from './thread/useThread.ts'
import { usePartner } from './usePartner.ts'
import { useSearch } from './useSearch.ts'

/** The parts of the screen that its rules need. */
export interface ChatElements {
  /**
   * Both refs are null until their components are mounted, so whatever uses them must cope with
   * that.
   */
  list: Readonly<
    ShallowRef<{
      isNearBottom(tolerance?: number): boolean
      scrollToBottom(smooth?: boolean): Promise<void>
      showMessage(id: ChatMessage['id']): Promise<void>
    } | null>
  >
  bar: Readonly<
    ShallowRef<{ inputEl: HTMLTextAreaElement | null; fileInputRef: HTMLInputElement | null } | null>
  >
}

/**
 * A query value is missing, null or an array when the address lacks it, gives it without a value
 * or repeats it; all of these become an empty text.
 */
const text = (value: unknown) => (typeof value === 'string' ? value : '')

/** One open conversation with all that can be done in it. */
export function useOpenChat(otherUserId: string, profileSecureId: string, { list, bar }: ChatElements) {
  // The screen belongs to its own address, also while another one slides over it.
  const { query } = useRoute()
  /** Whoever may not begin a conversation can go on with this one. */
  const isExisting = query.existing === '1'
  const toast = useToast()
  const { tap } = useHaptics()
  void useProfile().loadProfile()

  const { partner, fillIn, askPresence } = usePartner({
    otherUserId,
    profileSecureId,
    name: text(query.name),
    avatar: text(query.avatar),
  })
  // Without a list nobody can have scrolled up, so it counts as being at the end.
  const isNearBottom = (tolerance?: number) => list.value?.isNearBottom(tolerance) ?? true
  // onRead is hoisted, but it uses variables that are declared further down. That works because
  // the thread reads nothing until a reload is asked for at the end of the setup.
  const thread = useThread({ otherUserId, profileSecureId, isAtEnd: isNearBottom, onRead })
  const draft = useDraft(otherUserId, () => bar.value?.inputEl)

  const gates = useFeatureGates()
  void gates.refresh()
  const gate = ref<{ feature: GatedFeature; resumeAction?: string } | null>(null)
  function openGate(closed: NonNullable<typeof gate.value>) {
    gate.value = closed
  }

  /** The list of conversations shows it, too, and perhaps somebody new. */
  function tellList(message: ChatMessage) {
    // usePartner leaves the id null when the address doesn't begin with a number, as with "abc";
    // there is no entry to tell the list about then. Below, a call outranks being online: somebody
    // who is both is shown as in_call.
    if (!partner.userId) return
    const { name, avatar, online, inCall } = partner
    showSent(previewTextForMessage(message), partner.userId, {
      other_user_id: partner.userId,
      other_profile_secure_id: partner.secureId,
      other_user_name: name || `User ${otherUserId}`,
      other_user_avatar: avatar,
      unread_count: 0,
      online,
      status: inCall ? 'in_call' : online ? 'online' : 'offline',
      in_call: inCall,
    })
  }
  // onWrite refers to search, which is created later; it must therefore not be called while
  // useSending is still setting up.
  const sending = useSending({
    otherUserId,
    profileSecureId,
    thread,
    onGate(feature) {
      void gates.refresh(true)
      openGate({ feature })
    },
    // Whoever sends something wants to see it.
    onWrite() {
      // Among what was found it wouldn't show.
      search.close()
      void list.value?.scrollToBottom()
    },
    onSent: tellList,
  })
  const isAttachMenuOpen = ref(false)
  const attachments = useAttachments({
    sending,
    // A function, because the input doesn't exist yet during setup and is looked up when it is
    // needed.
    chooser: () => bar.value?.fileInputRef,
    isMenuOpen: isAttachMenuOpen,
  })
  const voice = useVoiceMessages({
    otherUserId,
    sending,
    scrollToBottom: () => list.value?.scrollToBottom(),
  })
  const typing = useTyping(otherUserId)
  const reading = useReading(thread)
  const messageActions = useMessageActions(thread, sending)
  const risk = useRisk(otherUserId)
  const isMoreMenuOpen = ref(false)
  const safety = useChatSafety({
    otherUserId,
    partner,
    showMoreMenu: isMoreMenuOpen,
    onAlertsOff: risk.hideRisk,
  })
  const search = useSearch(() => thread.messages.value)
  const later = useSendLater(otherUserId, draft.text)
  // The partner is a reactive object, so a secure id or name that fillIn finds later reaches these
  // parts as well. Destructuring it here would freeze the first values.
  const calls = useChatCalls(partner)
  const gifts = useChatGifts({ partner, thread, sending })
  const invitation = useDateInvitation(partner, thread, sending, openGate)
  const profileSheet = useProfileSheet(toast, openGate)

  // Raised when something of theirs arrives out of view. It is never lowered here; the ref is
  // handed out for that.
  const hasNews = ref(false)
  /** Nobody reads a page that can't be seen. What stands there is told once it can. */
  const tellRead = () =>
    document.hidden || isCovered(bar.value?.inputEl) || void markConversationRead(otherUserId).catch(() => {})

  // Becomes true with the first successful reload and stays so; loadOlder uses it to tell whether
  // that reload is still owed.
  let isRead = false
  const theirLast = () => thread.messages.value.findLast(({ is_mine }) => !is_mine)
  async function onRead(before: ChatMessage[]) {
    isRead = true
    // The list has to draw the new messages first, or the distance and the scrolling would go by
    // the old height.
    await nextTick()
    const known = before.findLast(({ is_mine }) => !is_mine)
    // The first filling jumps to the end without animation, and so does a reload for a reader
    // within 300 of it. For one further up, their last id decides: if it was 40 and is now 42,
    // news is flagged; if it is still 40, nothing is.
    if (!before.length || isNearBottom(300)) void list.value?.scrollToBottom(false)
    else if (Number(theirLast()?.id) > Number(known?.id)) hasNews.value = true
    void sending.flush()
    void risk.load()
    void later.load()
    // The secure id from their message is used only if the address gave none.
    void fillIn(theirLast()?.sender_profile_secure_id)
    void askPresence(true)
    tellRead()
  }
  /** After a first reading that failed the newest come this way, too, and what goes with them is still to be asked. */
  async function loadOlder() {
    // An older page that arrives while isRead is false shows that the backend answers again, so
    // one reload follows and runs onRead. Later pages find isRead true and cause none.
    if ((await thread.loadOlder()) && !isRead) void thread.reload()
  }
  const challenge = useChallenge(partner, thread, thread.reload)

  useLiveThread({
    otherUserId,
    profileSecureId,
    thread,
    sending,
    hearReactions: messageActions.hearReactions,
    onMessage(message, isNew) {
      // Measured once before any scrolling, so that both decisions below go by the same position.
      const isNear = isNearBottom()
      if (isNear && isNew) void list.value?.scrollToBottom()
      // It may be one that was scheduled.
      if (message.is_mine && later.scheduled.value.length) void later.load()
      // The rest concerns only their messages: one's own neither end their typing, nor count as
      // news, nor need to be marked as read.
      if (message.is_mine) return
      typing.hide()
      if (!isNear && isNew) hasNews.value = true
      tellRead()
    },
  })
  void thread.reload()
  // Fetches what was missed while the connection was down. The watcher doesn't run at setup, hence
  // the call above; if both come close together, the thread merges or spaces them.
  watch(sending.isConnected, isUp => isUp && void thread.reload())

  function send() {
    // A draft of nothing but spaces becomes empty here and stays in the field unsent.
    const words = withEmoji(draft.text.value.trim())
    if (!words) return
    void tap()
    typing.stop()
    // The words and the reply are handed over before both are cleared. Nobody waits for the
    // sending, so the field is free at once.
    void sending.sendText(words, draft.replyTo.value)
    draft.text.value = ''
    draft.replyTo.value = null
  }

  const warnOffline = () =>
    toast.show('Attachments need a live connection. Text messages will queue offline.', 'warning')
  const openProfile = () => void profileSheet.openProfileSheet(partner.secureId)

  return {
    isExisting,
    partner,
    thread,
    loadOlder,
    draft,
    send,
    sending,
    attachments,
    voice,
    isAttachMenuOpen,
    typing,
    reading,
    ...messageActions,
    risk,
    later,
    calls,
    gifts,
    invitation,
    challenge,
    gates,
    gate,
    openGate,
    safety,
    isMoreMenuOpen,
    search,
    profileSheet,
    openProfile,
    warnOffline,
    hasNews,
    /** How the two stand, for whoever wants to call. */
    matchState: computed(() => {
      // Before the preflight has an answer this gives none. A match outranks a like: with both set
      // it is matched.
      const { is_match, has_liked } = calls.preflight.value ?? {}
      return is_match ? 'matched' : has_liked ? 'liked' : 'none'
    }),
    showMessage: (id: ChatMessage['id']) => list.value?.showMessage(id),
  }
}

type OpenChat = ReturnType<typeof useOpenChat>
const chatKey: InjectionKey<OpenChat> = Symbol('open chat')
export const provideChat = (chat: OpenChat) => provide(chatKey, chat)
/** For the parts of the chat's screen. */
export function useChat(): OpenChat {
  // Fails at once with a clear message when a component is used outside a chat, instead of later
  // at some missing property.
  const chat = inject(chatKey)
  if (!chat) throw new Error('There is no chat around this')
  return chat
}
