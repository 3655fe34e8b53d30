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

type Waiting = (number | null | undefined)[]
/** Those from before a reload, by rooms. */
function readAll(): Record<string, Waiting> {
  try {
    return Object(JSON.parse(sessionStorage.getItem(liveTabKeys.requests) ?? '{}'))
  } catch {
    return {}
  }
}
function readWaiting(room: Room['id']): Waiting {
  const ids = readAll()[room]
  return Array.isArray(ids) ? ids : []
}

/** Paid requests to the host, who puts them into the spotlight or gives the coins back. */
export function useVip(room: Room) {
  const { show } = useToast()
  const form = shallowReactive({ text: '', note: '', isSending: false })

  /** The person's requests that the host has not answered. One whose reply got lost has no id. */
  const waiting = ref<Waiting>(readWaiting(room.id))
  function keep(ids: Waiting) {
    waiting.value = ids
    sessionStorage.setItem(liveTabKeys.requests, JSON.stringify({ ...readAll(), [room.id]: ids }))
  }
  /** Answers may overtake the reply that names the request. */
  const answered = new Set<number>()
  /** Whether the answer was about one of them. */
  function settle(id: number): boolean {
    const known = waiting.value.indexOf(id)
    const index = known < 0 ? waiting.value.findIndex(one => one == null) : known
    if (index < 0) return false
    keep(waiting.value.filter((_, n) => n !== index))
    return true
  }

  async function sendVipRequest() {
    const content = form.text.trim()
    const secret_note = form.note.trim()
    if (!content || form.isSending) return
    form.isSending = true
    const payment = await pay<{ spotlight_request_id?: number } | null>({
      name: `request in ${room.id}: ${content}`,
      cents: room.session.vip_request_coins,
      send: client_id => askVip(room.id, { content, ...(secret_note && { secret_note }), client_id }),
    })
    form.isSending = false
    if (payment.outcome !== 'paid') return show(whyNot(payment.error), 'error')
    // Unless they have gone on writing.
    if (form.text.trim() === content) form.text = ''
    if (form.note.trim() === secret_note) form.note = ''
    const id = payment.reply?.spotlight_request_id
    // Whoever has gone elsewhere meanwhile finds it when they are back.
    if (id === undefined || !answered.has(id)) keep([...readWaiting(room.id), id])
  }

  room.on('live:vip_request_accepted', ({ spotlight_request_id: id }) => {
    // The whole room hears of it.
    if (id === undefined) return
    answered.add(id)
    if (waiting.value.includes(id)) settle(id)
  })
  room.on('live:vip_request_dismissed', ({ spotlight_request_id: id }) => {
    answered.add(id)
    if (!settle(id) && !form.isSending) return
    show('Your request was dismissed — coins refunded.', 'info')
    void purse.read()
  })

  void purse.read()
  // What was given back meanwhile shows there.
  useWindowEvent('lu:reconnected', () => void purse.read())
  return { form, isWaiting: computed(() => waiting.value.length > 0), sendVipRequest }
}
