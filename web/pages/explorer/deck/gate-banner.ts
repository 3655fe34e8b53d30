const DISMISSED = 'lu_gate_banner_dismissed'

/** Tells somebody who may not like yet how to get there, and whether it did. The banner stands in the page's own markup. */
export function showGateBanner(): boolean {
  if (window.FeatureGates?.canDo('like') !== false || localStorage.getItem(DISMISSED) !== null) return false
  const banner = document.getElementById('gate-banner')
  if (!banner) return false
  banner.classList.remove('hidden')
  document
    .getElementById('gate-banner-action')
    ?.addEventListener('click', () => window.GateModal?.open({ feature: 'like', resumeAction: 'like' }))
  document.getElementById('gate-banner-dismiss')?.addEventListener('click', () => {
    try {
      localStorage.setItem(DISMISSED, '1')
    } catch {}
    banner.classList.add('hidden')
  })
  return true
}
