import { computed, ref } from 'vue'
import { friendlyError } from '#core/errors/friendly-error.ts'
import { unclearOr } from '#core/errors/unclear.ts'
import type { DiscoveryUserCard } from '#core/records/discovery.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import { useOneTimeSheet } from '#ui/useOneTimeSheet.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { sameSession } from '../session/same-session.ts'
import { refusedGate } from '../trust/useFeatureGates.ts'

interface Sheet<Reply> {
  feature: GatedFeature
  results: () => DiscoveryUserCard[]
  isReached: (person: DiscoveryUserCard) => boolean
  /** Said when everybody was reached before. */
  nobodyLeft: string
  /** What else is missing, in words for the person. */
  fault: () => string | undefined
  send: () => Promise<Reply>
  /** How many got it. Absent, it was everybody. */
  countOf: (reply: Reply) => number | undefined
  sentLine: (people: string, reply: Reply) => string
  noneLine: string
  failure: string
  /** Called even when the sheet was closed before its answer came. */
  submitted: () => void
  close: () => void
}

/** A sheet that sends one thing to everybody whom a search has found. */
export function useBulkSheet<Reply>(its: Sheet<Reply>) {
  const { tap, notification } = useHaptics()
  const toast = useToast()
  const { isOpen, close } = useOneTimeSheet(isSent => {
    if (isSent) its.submitted()
    its.close()
  })
  const already = computed(() => its.results().filter(its.isReached).length)
  const eligible = computed(() => its.results().length - already.value)
  const isSending = ref(false)
  /** What the backend asks for first. */
  const gate = ref<GatedFeature | null>(null)

  function complain(line: string) {
    void notification('error')
    toast.show(line, 'error')
  }

  async function send() {
    if (isSending.value) return
    const fault = eligible.value ? its.fault() : its.nobodyLeft
    if (fault) return complain(fault)
    const isSame = sameSession()
    isSending.value = true
    void tap()
    try {
      const reply = await its.send()
      if (!isSame()) return
      const count = its.countOf(reply) ?? eligible.value
      if (!count) return toast.show(its.noneLine, 'info')
      void notification('success')
      toast.show(its.sentLine(`${count} ${count === 1 ? 'user' : 'users'}`, reply), 'success')
      if (isOpen.value) close(true)
      else its.submitted()
    } catch (error) {
      if (!isSame()) return
      gate.value = refusedGate(error, its.feature)
      if (!gate.value) complain(unclearOr(error, friendlyError(error, its.failure)))
    } finally {
      isSending.value = false
    }
  }

  return { isOpen, close, already, eligible, isSending, gate, send }
}
