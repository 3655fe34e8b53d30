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
  window.ToastUtils = { show: (text: string) => void said.push(text) } as never
  window.AdminUtils = {
    adminFetch: vi.fn(async (address: string, { method = 'GET', body }: RequestInit = {}) => {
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
    }),
  } as never
  return { asked, said }
}
