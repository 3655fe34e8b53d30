/*
 * Builds the surroundings that the party tests run in. openPage replaces fetch and the site's
 * global helpers, signs somebody in and resets the shared state. A request is noted in asked and
 * then gets whatever the test's answer function gives, while toasts and the redirect to the login
 * are caught for the test to look at.
 */
import { vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { nearby } from '#core/parties/own-parties.ts'
import type { Party } from '#core/records/parties.ts'
import { jsonOf } from '#web/http/api-error.ts'
import { resetSearch } from './search/search.ts'
import { resetState } from './state.ts'

/**
 * The cast hides the fields that are missing, so a test has to give those that its code reads.
 */
export const party = (party_id: number, more: Partial<Party> = {}) =>
  ({ party_id, party_title: `Party ${party_id}`, ...more }) as Party

export interface Asked {
  method: string
  path: string
  body: Record<string, unknown>
}

export const refusal = (status: number, detail: unknown) => Response.json({ detail }, { status })

/** What was found before. */
export const found = (...parties: Party[]) => nearby.recall({ search: { radius_miles: 30 }, parties })

/** What `answer` gives is JSON, a status for a refusal, a whole reply, or an error for a lost connection. */
export function openPage(answer: (asked: Asked) => unknown) {
  const asked: Asked[] = []
  vi.stubGlobal('fetch', async (address: string, init: RequestInit = {}) => {
    const request = {
      method: init.method ?? 'GET',
      path: new URL(address, location.origin).pathname,
      body:
        init.body instanceof FormData ? Object.fromEntries(init.body) : JSON.parse(String(init.body ?? '{}')),
    }
    // Noted before the answer is awaited, so that a test can see a request that still hangs.
    asked.push(request)
    // The answer may be a promise, which lets a test hold a reply back.
    const given = await answer(request)
    if (given instanceof Error) throw given
    if (given instanceof Response) return given
    // A number becomes a reply with that status and an empty object; null and undefined become an
    // empty object with status 200.
    return typeof given === 'number' ? new Response('{}', { status: given }) : Response.json(given ?? {})
  })
  const send = (method: string) => async (path: string, body?: unknown) =>
    jsonOf(
      await fetch(path, { method, body: body instanceof FormData ? body : JSON.stringify(body ?? {}) }),
      'Request failed',
    )
  // Drops a second argument. send still adds "{}" as the body, even for GET, which works here
  // because fetch is the stub.
  const bare = (method: string) => (path: string) => send(method)(path)
  vi.stubGlobal('ApiUtils', {
    get: bare('GET'),
    post: send('POST'),
    put: send('PUT'),
    delete: bare('DELETE'),
    upload: send('POST'),
  })
  const toasts: string[] = []
  const show = (text: string) => toasts.push(text)
  vi.stubGlobal('ToastUtils', { show, showOnce: show })
  const redirectToLogin = vi.fn()
  vi.stubGlobal('NavigationUtils', { redirectToLogin })
  // Keeps the errors that tests provoke out of the output.
  vi.spyOn(console, 'error').mockReturnValue()
  localStorage.clear()
  // Comes after the clearing, so the token is all that is stored and somebody counts as signed in.
  localStorage.setItem('jwt', 'h.e30.s')
  tellSessionEnded()
  // Modules keep their state between the tests of a file, so it has to be put back here.
  resetSearch()
  resetState()
  return { asked, toasts, redirectToLogin }
}
