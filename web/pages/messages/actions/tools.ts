import type { ChatMessage } from '#core/records/chat.ts'
import { ofConversation, whenClosed } from '../of-conversation.ts'
import { placeOfPicker } from './place.ts'

/** Milliseconds that toolbar and picker stay after the pointer has left them. */
const TOOLBAR_STAYS = 100
const PICKER_STAYS = 350

type Message = Pick<Readonly<ChatMessage>, 'id' | 'is_mine'>
type Id = ChatMessage['id'] | null

/** Which message can be acted on now. Ids are those of messages. */
export const tools = ofConversation(() => ({
  /** Under the pointer. */
  hoveredMessageId: null as Id,
  /** Held by a finger, or reached by keyboard. */
  activeMessageId: null as Id,
  overflowMenuFor: null as Id,
  reactionPickerFor: null as Id,
  reactionPickerOpenedBy: null as 'hover' | 'touch' | 'contextmenu' | null,
  reactionPickerLeft: 0,
  reactionPickerTop: 0,
}))

let hidingToolbar: ReturnType<typeof setTimeout> | undefined
let hidingPicker: ReturnType<typeof setTimeout> | undefined
export function keepTools() {
  clearTimeout(hidingToolbar)
  clearTimeout(hidingPicker)
}
whenClosed(keepTools)

export function onMessageMouseEnter({ id }: Message) {
  // A finger that taps seems to hover, too.
  if (!matchMedia('(hover: hover)').matches) return
  keepTools()
  tools.hoveredMessageId = id
}
/** What keys have brought for another message goes, unless this one has only scrolled below a mouse at rest. */
export function onMessageMouseMove({ id }: Message) {
  if (tools.activeMessageId !== id) tools.activeMessageId = null
}
export function onMessageMouseLeave({ id }: Message) {
  clearTimeout(hidingToolbar)
  hidingToolbar = setTimeout(() => {
    if (tools.hoveredMessageId === id) tools.hoveredMessageId = null
  }, TOOLBAR_STAYS)
  // A finger that lifts seems to leave, too.
  if (tools.reactionPickerFor !== null && tools.reactionPickerOpenedBy !== 'touch')
    onReactionPickerMouseLeave()
}
export function onReactionPickerMouseLeave() {
  clearTimeout(hidingPicker)
  hidingPicker = setTimeout(hideReactionPicker, PICKER_STAYS)
}

/** One message at a time has them. The picker takes the toolbar's place. */
export const areToolsShown = ({ id }: Message) =>
  tools.reactionPickerFor !== id &&
  (tools.overflowMenuFor ?? tools.activeMessageId ?? tools.hoveredMessageId) === id

/** `bubble` is what shows of the message. */
export function showReactionPicker(
  { id, is_mine }: Message,
  bubble: Element,
  by: NonNullable<typeof tools.reactionPickerOpenedBy>,
) {
  const { left, top } = placeOfPicker(bubble.getBoundingClientRect(), !!is_mine, window.innerWidth)
  Object.assign(tools, {
    reactionPickerFor: id,
    reactionPickerOpenedBy: by,
    reactionPickerLeft: left,
    reactionPickerTop: top,
  })
}
export function hideReactionPicker() {
  keepTools()
  Object.assign(tools, {
    reactionPickerFor: null,
    reactionPickerOpenedBy: null,
    activeMessageId: null,
    hoveredMessageId: null,
  })
}
