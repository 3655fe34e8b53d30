/*
 * Holds the state of the security dashboard and loads it from the backend. Each load goes through
 * one reader, which sets the shared loading flag and error and turns a failure into undefined, so
 * callers needn't catch anything. A fresh set of refs is made for each call of the composable.
 */
import { ref, shallowRef } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import type { SecurityPosture, SecurityScan, SecurityScanList } from '#core/records/security.ts'
import { fetchPosture, fetchScan, fetchScans } from './api.ts'

function reasonOf(error: unknown, otherwise: string): string {
  // Object turns null or undefined into an empty object, so that taking it apart can't throw.
  const { detail, message } = Object(error) as { detail?: unknown; message?: unknown }
  // The first string wins: a thrown string itself, then detail, then message.
  return shortText(
    [error, detail, message].find(words => typeof words === 'string'),
    otherwise,
  )
}

/** How safe the whole system is, as its own scans see it. For administrators. */
export function useSecurityDashboard() {
  const posture = shallowRef<SecurityPosture | null>(null)
  const scans = shallowRef<SecurityScanList | null>(null)
  const loading = ref(false)
  /** Why the latest of all loads has failed, if it has. */
  const error = ref('')
  /** What was last asked for. */
  let asked = { days: 30, page: 1, pageSize: 50 }

  async function read<T>(reading: Promise<T>, otherwise: string): Promise<T | undefined> {
    loading.value = true
    error.value = ''
    try {
      return await reading
    } catch (fault) {
      error.value = reasonOf(fault, otherwise)
    } finally {
      loading.value = false
    }
  }

  async function loadPosture() {
    const reply = await read(fetchPosture(), 'Failed to load posture')
    // A failed or empty reply leaves the posture loaded before on display.
    if (reply) posture.value = reply
    return reply
  }
  async function loadScans(options: Partial<typeof asked> = {}) {
    // Options not given keep their last values: after the defaults, { page: 2 } asks for 30 days,
    // page 2, 50 to a page. They are kept even if the request fails.
    asked = { ...asked, ...options }
    const reply = await read(fetchScans(asked.days, asked.page, asked.pageSize), 'Failed to load scans')
    if (reply) scans.value = reply
    return reply
  }
  const getScanDetail = (id: SecurityScan['scan_id']) => read(fetchScan(id), 'Failed to load scan')
  async function refresh() {
    await loadPosture()
    await loadScans()
  }

  return { posture, scans, loading, error, loadPosture, loadScans, getScanDetail, refresh }
}
