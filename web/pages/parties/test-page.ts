import { vi } from 'vitest'
import type { Party } from '#core/records/parties.ts'
import { resetSearch } from './search/search.ts'
import { resetState } from './state.ts'

export const party = (party_id: number, more: Partial<Party> = {}) =>
  ({ party_id, party_title: `Party ${party_id}`, ...more }) as Party

export interface Asked {
  method: string
  path: string
  body: Record<string, unknown>
}

export const refusal = (status: number, detail: unknown) => Response.json({ detail }, { status })

/** What `answer` gives is JSON, a status for a refusal, a whole reply, or an error for a lost connection. */
export function openPage(answer: (asked: Asked) => unknown) {
  const asked: Asked[] = []
  vi.stubGlobal('fetch', async (address: string, init: RequestInit = {}) => {
    const request = {
      method: init.method ?? 'GET',
      path: new URL(address).pathname,
      body:
        init.body instanceof FormData ? Object.fromEntries(init.body) : JSON.parse(String(init.body ?? '{}')),
    }
    asked.push(request)
    const given = await answer(request)
    if (given instanceof Error) throw given
    if (given instanceof Response) return given
    return typeof given === 'number' ? new Response('{}', { status: given }) : Response.json(given ?? {})
  })
  const toasts: string[] = []
  const show = (text: string) => toasts.push(text)
  vi.stubGlobal('ToastUtils', { show, showOnce: show })
  const redirectToLogin = vi.fn()
  vi.stubGlobal('NavigationUtils', { redirectToLogin })
  const endSession = vi.fn()
  vi.stubGlobal('ApiUtils', { refreshToken: async () => false, _handleAuthFailure: endSession })
  vi.spyOn(console, 'error').mockReturnValue()
  localStorage.clear()
  localStorage.setItem('jwt', 'h.e30.s')
  resetSearch()
  resetState()
  return { asked, toasts, redirectToLogin, endSession }
}
