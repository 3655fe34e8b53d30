import { vi } from 'vitest'

interface Asked {
  path: string
  query: Record<string, string>
  body: unknown
}
type Reply = (asked: Asked) => unknown

/** A console whose requests the test answers, by their method and the end of their path: `GET reports`. */
export function playBackend(replies: Record<string, Reply>) {
  const asked: (Asked & { what: string })[] = []
  const said: string[] = []
  const answer = async (address: string, { method = 'GET', body }: RequestInit = {}) => {
    const { pathname, searchParams } = new URL(address, 'http://console')
    const what = Object.keys(replies).find(key =>
      `${method} ${pathname}`.endsWith(key.replace(' ', ' /api/admin/')),
    )
    if (!what) throw new Error(`nobody answers ${method} ${pathname}`)
    const request = {
      path: pathname,
      query: Object.fromEntries(searchParams),
      body: body ? JSON.parse(String(body)) : undefined,
    }
    asked.push({ what, ...request })
    return replies[what]!(request)
  }
  window.ToastUtils = { show: (text: string) => void said.push(text) } as never
  window.AdminUtils = { adminFetch: vi.fn(answer), getToken: () => 'token' } as never
  // For pages that read the replies' heads by themselves.
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) => {
    const reply = await answer(address, init)
    return reply instanceof Response ? reply : new Response(JSON.stringify(reply))
  })
  return { asked, said }
}
