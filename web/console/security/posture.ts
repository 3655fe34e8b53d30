import { reactive } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import type { SecurityPosture, SecurityScan, SecurityScanList } from '#core/records/security.ts'
import { useToast } from '#ui/useToast.ts'
import { newest } from '../frame/newest.ts'
import { sayFailed, sayNotLoaded } from '../frame/say.ts'
import { frame } from '../frame/state.ts'
import { fetchPosture, fetchScan, fetchScans, triggerScans } from './api.ts'

/** Longest reason of the backend that is shown. */
const LONGEST = 99
/** Seconds between two looks at a scan that was started here, and how long they go on. */
const EVERY = 4
const LASTS = 60

type ScanId = SecurityScan['scan_id']

export const state = reactive({
  loading: false,
  /** Why the dashboard can't be shown. */
  fatalError: null as string | null,
  posture: null as SecurityPosture | null,
  scans: null as SecurityScanList | null,
  scansLoading: false,
  /** The history that shows, if any, is an earlier one. */
  scansFailed: false,
  // A scan that was started here.
  refreshing: false,
  scanPolling: false,
  scanPollSeconds: 0,
  /** By scan, whether what it found is open. */
  expandedFindings: {} as Record<ScanId, boolean>,
  detailScan: null as SecurityScan | null,
  /** The scan whose details are on their way. */
  opening: null as ScanId | null,
})

const beginPosture = newest()
async function loadPosture() {
  const isNewest = beginPosture()
  const posture = await fetchPosture()
  if (isNewest()) state.posture = posture
}

const beginScans = newest()
export async function loadScans() {
  const isNewest = beginScans()
  state.scansLoading = true
  try {
    const scans = await fetchScans()
    if (!isNewest()) return
    Object.assign(state, { scans, scansFailed: false })
  } catch (error) {
    if (!isNewest()) return
    state.scansFailed = true
    sayNotLoaded(error, 'Could not load scan history', 'message', LONGEST)
  }
  state.scansLoading = false
}

export async function loadAll() {
  state.loading = true
  try {
    await Promise.all([loadPosture(), loadScans()])
    state.fatalError = null
  } catch (error) {
    console.error('Error loading security data:', error)
    const { detail } = Object(error) as { detail?: unknown }
    state.fatalError = shortText(detail, 'Could not load security posture', LONGEST)
  }
  state.loading = false
}

let rounds: ReturnType<typeof setInterval> | undefined
export const stopPolling = () => clearInterval(rounds)

export async function refreshPosture() {
  if (state.refreshing) return
  Object.assign(state, { refreshing: true, scanPolling: true, scanPollSeconds: 0 })
  const before = state.posture?.last_scan_at
  try {
    await triggerScans()
  } catch (error) {
    Object.assign(state, { refreshing: false, scanPolling: false })
    sayFailed(error, 'Could not trigger scan', 'message', LONGEST)
    return
  }
  if (frame.isLeft) return
  useToast().show('Security scan queued — results in ~60s', 'success')
  rounds = setInterval(async () => {
    state.scanPollSeconds += EVERY
    const isLast = state.scanPollSeconds >= LASTS
    if (isLast) stopPolling()
    // An answer that takes long would be overtaken by every next question.
    else if (state.scansLoading) return
    await Promise.all([loadPosture().catch(() => {}), loadScans()])
    if (!isLast || frame.isLeft) return
    Object.assign(state, { refreshing: false, scanPolling: false })
    if (state.posture?.last_scan_at !== before) useToast().show('Scan complete', 'success')
    else useToast().show('The scan has no results yet. Look again in a few minutes.', 'info')
  }, EVERY * 1000)
}

export function toggleFindings(id: ScanId) {
  state.expandedFindings[id] = !state.expandedFindings[id]
}

const beginDetail = newest()
export async function viewScanDetail(id: ScanId) {
  const isNewest = beginDetail()
  state.opening = id
  try {
    const scan = await fetchScan(id)
    if (isNewest()) state.detailScan = scan
  } catch (error) {
    if (isNewest()) sayNotLoaded(error, 'Could not load scan details', 'message', LONGEST)
  }
  if (isNewest()) state.opening = null
}
