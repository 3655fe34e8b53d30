/*
 * Leads through blocking and reporting the other person of a chat. A reason sends the block; once
 * that succeeds, the undo offer appears and a timer starts that closes the chat unless the undo
 * comes first. The steps share that timer and the flags for the offer and the running request. It
 * has to be called inside an effect scope, whose end stops the timer.
 */
import { onScopeDispose, type Ref, ref } from 'vue'
import { useRouter } from 'vue-router'
import { unclearOr } from '#core/errors/unclear.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { block, unblock } from '../../person/blocks.ts'
import { stepBack } from '../../shell/previous-route.ts'
import type { SafetyPartner } from './useMessageAlerts.ts'

/** Milliseconds in which a block can be undone, before the chat closes. */
const UNDO = 5000

interface Options {
  /**
   * Read anew with each request, so an id that is filled in later still counts.
   */
  partner: SafetyPartner
  showMoreMenu: Ref<boolean>
}

/** Blocks and reports the other person of an open chat. */
export function useChatBlock({ partner, showMoreMenu }: Options) {
  const router = useRouter()
  const toast = useToast()
  const haptics = useHaptics()
  const showBlockReasonSheet = ref(false)
  const blockEvidenceUrl = ref('')
  const showBlockUndo = ref(false)
  const isBlocking = ref(false)

  let closing: ReturnType<typeof setTimeout> | undefined
  // Clearing the timer isn't enough: a request may still be running when the scope ends, and would
  // start a new one.
  let isGone = false
  onScopeDispose(() => {
    isGone = true
    clearTimeout(closing)
  })
  function endUndo() {
    clearTimeout(closing)
    closing = undefined
    showBlockUndo.value = false
  }
  function leave() {
    if (!isGone) stepBack(router, '/inbox')
  }

  function startBlock() {
    showMoreMenu.value = false
    void haptics.tap()
    showBlockReasonSheet.value = true
  }

  async function onBlockReason(reason: string) {
    showBlockReasonSheet.value = false
    // A second block would overwrite `closing`, and the first timer could no longer be stopped.
    if (isBlocking.value || showBlockUndo.value) return
    void haptics.impact('medium')
    isBlocking.value = true
    const evidence_url = blockEvidenceUrl.value.trim()
    try {
      // An empty address spreads to nothing, which leaves the field out.
      await block({ profile_secure_id: partner.secureId, reason, ...(evidence_url && { evidence_url }) })
      // Emptied only after success, so a failed try keeps what was typed.
      blockEvidenceUrl.value = ''
      if (isGone) return
      showBlockUndo.value = true
      closing = setTimeout(dismissBlockUndo, UNDO)
    } catch (error) {
      toast.show(unclearOr(error, 'Could not block user. Please try again.'), 'error')
    } finally {
      isBlocking.value = false
    }
  }

  async function undoBlock() {
    if (!showBlockUndo.value) return
    // Before the request, so that the chat doesn't close while a slow answer is awaited, and a
    // second press finds no offer.
    endUndo()
    try {
      await unblock(partner.secureId)
      toast.show('Block undone', 'info')
    } catch (error) {
      toast.show(unclearOr(error, 'Could not undo block. Please try again.'), 'error')
      // The timer is already gone, so nothing else would close the chat.
      leave()
    }
  }

  function dismissBlockUndo() {
    endUndo()
    leave()
  }

  function openReport() {
    showMoreMenu.value = false
    if (!window.ReportModal) return toast.show('Reporting is not available right now.', 'error')
    window.ReportModal.open({
      userId: partner.userId,
      profileSecureId: partner.secureId,
      userNickname: partner.name,
      onSubmitted: () => toast.show('Report submitted', 'success'),
    })
  }
  /** The chat still closes at its time, and the form stays open over what lay behind it. */
  function alsoReport() {
    // Not `endUndo`, which would stop the timer as well.
    showBlockUndo.value = false
    openReport()
  }

  return {
    showBlockReasonSheet,
    blockEvidenceUrl,
    showBlockUndo,
    isBlocking,
    startBlock,
    onBlockReason,
    undoBlock,
    dismissBlockUndo,
    openReport,
    alsoReport,
  }
}
