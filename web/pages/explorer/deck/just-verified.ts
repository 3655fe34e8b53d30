import { useToast } from '#ui/useToast.ts'

const KEY = 'liveness_just_verified'

/** Says once, after the liveness check, what it has opened. */
export async function checkLivenessJustVerified() {
  if (!sessionStorage.getItem(KEY)) return
  sessionStorage.removeItem(KEY)
  await window.FeatureGates?.refresh()
  // Gates that couldn't be read count as open, but say nothing.
  if (window.FeatureGates?._data && window.FeatureGates.canDo('message'))
    useToast().show('Liveness verified! You can now send bulk messages.', 'success')
}
