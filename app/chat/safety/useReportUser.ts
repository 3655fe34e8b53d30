/*
 * Opens the global report form for a profile by its secure id, and answers with a toast when it is
 * submitted or isn't available.
 */
import { useToast } from '#ui/useToast.ts'

/** Reports whoever the profile sheet shows. */
export function useReportUser() {
  const toast = useToast()
  function openReportForUser(profileSecureId: string, userNickname: string) {
    if (!window.ReportModal) return toast.show('Report feature not available', 'error')
    window.ReportModal.open({
      profileSecureId,
      userNickname,
      onSubmitted: () => toast.show('Report submitted', 'success'),
    })
  }
  return { openReportForUser }
}
