/*
 * Gives a test a fresh page: fetch, the outbox and the toasts are replaced by recorders, and
 * storage, search, state and form go back to their beginnings with 'me' signed in. Call it before
 * a test sets anything of its own, since the resets would undo that.
 */
import { vi } from 'vitest'
import type { DiscoveryUserCard } from '#core/records/discovery.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import '#web/http/api.ts'
import { scriptOutbox } from '#web/outbox/scripted-outbox.ts'
import { newForm, searchForm } from './search/form.ts'
import { resetSearch } from './search/search.ts'
import { resetState, state } from './state.ts'

export const people = (...ids: string[]): DiscoveryUserCard[] =>
  ids.map(id => ({ profile_secure_id: id, nickname: id.toUpperCase() }))

export interface Asked {
  path: string
  method: string
  body: Record<string, unknown>
}

/** What `answer` gives is JSON, a status for a refusal, or an error for a lost connection. */
export function openPage(answer: (asked: Asked) => unknown) {
  const asked: Asked[] = []
  vi.stubGlobal('fetch', async (address: string, init: RequestInit = {}) => {
    // Throws on a relative address, so requests have to carry a full one.
    const { pathname, search } = new URL(address)
    const request = {
      path: pathname + search,
      method: init.method ?? 'GET',
      body: JSON.parse(String(init.body ?? '{}')),
    }
    // Noted before the answer is awaited, so a request that hangs or fails is listed as well.
    asked.push(request)
    const given = await answer(request)
    if (given instanceof Error) throw given
    return typeof given === 'number' ? new Response('{}', { status: given }) : Response.json(given ?? {})
  })
  // Decisions don't pass through fetch. They are noted in the same shape, so that `to` finds them
  // too.
  scriptOutbox(async decision => {
    const request = { path: '/api/search/interaction', method: 'POST', body: { ...decision } }
    asked.push(request)
    return answer(request)
  })
  const toasts: string[] = []
  const show = (text: string) => toasts.push(text)
  vi.stubGlobal('ToastUtils', { show, showOnce: show })
  localStorage.clear()
  resetSearch()
  resetState()
  Object.assign(searchForm, newForm())
  // After resetState, which sets the user to null.
  state.currentUser = { profile_secure_id: 'me' } as OwnProfile
  return { asked, toasts, to: (path: string) => asked.filter(request => request.path.startsWith(path)) }
}
