import { expect, type Local } from './fixtures.ts'

/** The same person's other device, without a window of its own: `signIn` gives the token that both have. */
export const otherDevice =
  (local: Local, { access_token }: { access_token: string }) =>
  async (method: string, path: string, body?: object) => {
    const address = local.app.replace(/\/\/[^:]+/, '//127.0.0.1') + path
    const headers = { authorization: `Bearer ${access_token}`, 'content-type': 'application/json' }
    const { status } = await fetch(address, { method, headers, body: JSON.stringify(body) })
    expect(status).toBe(200)
  }
