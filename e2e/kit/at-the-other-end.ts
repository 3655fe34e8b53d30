/*
 * Opens a session for one person and posts in their name straight from Node, where any answer but
 * 200 fails the test.
 */
import { expect, type Local } from './fixtures.ts'

/** Somebody without a window, who sends things to somebody else. */
export async function atTheOtherEnd(local: Local, who: string, to: string) {
  const { user_id } = await local.person(to)
  const { access_token } = await local.post<{ access_token: string }>('/local/session', { of: who })
  async function post(path: string, body: BodyInit, headers = {}) {
    const address = local.app.replace(/\/\/[^:]+/, '//127.0.0.1') + path
    const authorization = `Bearer ${access_token}`
    const { status } = await fetch(address, { method: 'POST', body, headers: { authorization, ...headers } })
    expect(status).toBe(200)
  }
  return {
    sends: (path: string, body: object) =>
      post(path, JSON.stringify(body), { 'content-type': 'application/json' }),
    uploads(file: File, fields: Record<string, string> = {}) {
      const form = new FormData()
      // Given fields come last, so their own `recipient_id` would win.
      for (const [name, value] of Object.entries({ recipient_id: `${user_id}`, ...fields }))
        form.set(name, value)
      form.set('file', file)
      // No content type is passed: fetch sets it with the form's boundary.
      return post('/api/messages/upload-file', form)
    },
  }
}
