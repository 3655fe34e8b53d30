import { computed, ref, shallowReactive } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { askVip } from '#core/live/api.ts'
import { liveTabKeys } from '#core/storage/live.ts'
import { useToast } from '#ui/useToast.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { pay } from '#web/gifts/pay.ts'
import { purse } from '#web/gifts/purse.ts'
import type { Room } from '../room/useRoom.ts'

/** Why a request was not taken, as far as anybody knows. */
function whyNot(error: unknown): string {
  const { status, detail } = Object(error) as Partial<ApiErrorShape>
  return shortText(detail, status ? 'Could not send VIP request' : 'Request failed')
}

/** A request that its host has not answered. Until its own reply has come, and where that got lost, it has no id. */
interface Asked {
  content: string
  id?: number | undefined
}
/** Those from before a reload, by rooms. */
function readAll(): Record<string, Asked[]> {
  try {
    return Object(JSON.parse(sessionStorage.getItem(liveTabKeys.requests) ?? '{}'))
  } catch {
    return {}
  }
}
const readWaiting = (room: Room['id']): Asked[] => [readAll()[room] ?? []].flat().filter(one => one?.content)

/** Paid requests to the host, who puts them into the spotlight or gives the coins back. */
export function useVip(room: Room) {
  const { show } = useToast()
  const form = shallowReactive({ text: '', note: '', isSending: false })

  const waiting = ref(readWaiting(room.id))
  function keep(asked: Asked[]) {
    waiting.value = asked
    sessionStorage.setItem(liveTabKeys.requests, JSON.stringify({ ...readAll(), [room.id]: asked }))
  }
  /** Whether the answer was about one of them. */
  function settle(isIt: (one: Asked) => boolean): boolean {
    const asked = readWaiting(room.id)
    const answered = asked.find(isIt)
    if (answered) keep(asked.filter(one => one !== answered))
    return !!answered
  }

  async function sendVipRequest() {
    const content = form.text.trim()
    const secret_note = form.note.trim()
    if (!content || form.isSending) return
    form.isSending = true
    const isThis = (one: Asked) => one.id === undefined && one.content === content
    // Before it goes out: it may arrive though nobody is here any more to hear the reply.
    settle(isThis)
    keep([...readWaiting(room.id), { content }])
    const payment = await pay<{ spotlight_request_id?: number } | null>({
      name: `request in ${room.id}: ${content}`,
      cents: room.session.vip_request_coins,
      isRepeatable: true,
      send: client_id => askVip(room.id, { content, ...(secret_note && { secret_note }), client_id }),
    })
    form.isSending = false
    if (payment.outcome !== 'paid') {
      settle(isThis)
      return show(whyNot(payment.error), 'error')
    }
    // Unless they have gone on writing.
    if (form.text.trim() === content) form.text = ''
    if (form.note.trim() === secret_note) form.note = ''
    const id = payment.reply?.spotlight_request_id
    // The host's answer may have overtaken it.
    keep(readWaiting(room.id).map(one => (isThis(one) ? { content, id } : one)))
  }

  // The whole room hears of it.
  room.on('live:vip_request_accepted', ({ spotlight_request_id: id, content }) =>
    settle(one => (id && one.id ? one.id === id : one.content === content)),
  )
  room.on('live:vip_request_dismissed', ({ spotlight_request_id: id }) => {
    if (!settle(one => one.id === id) && !settle(one => one.id === undefined)) return
    show('Your request was dismissed — coins refunded.', 'info')
    void purse.read()
  })

  void purse.read()
  // What was given back meanwhile shows there.
  useWindowEvent('lu:reconnected', () => void purse.read())
  return {
    form,
    // The one that is being sent isn't with the host yet.
    isWaiting: computed(() => waiting.value.length > Number(form.isSending)),
    sendVipRequest,
  }
}
