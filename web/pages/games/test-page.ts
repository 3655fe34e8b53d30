import { vi } from 'vitest'
import type { ApiUtilsModule } from '#core/globals/session.ts'
import { gamesCatalog } from '#web/games/catalog/catalog.ts'

type Answer = unknown | Error | Promise<unknown>

/** The page's surroundings: what was asked and said, and what is answered, by the end of the address. */
export function openPage(answers: Record<string, Answer> = {}) {
  const asked: [request: string, body?: unknown][] = []
  const toasts: string[] = []
  const answer = (method: string) => async (path: string, body?: unknown) => {
    asked.push(body === undefined ? [`${method} ${path}`] : [`${method} ${path}`, body])
    const found = Object.keys(answers).find(end => path.endsWith(end))
    const given = await (found === undefined ? {} : answers[found])
    if (given instanceof Error) throw given
    return given
  }
  vi.stubGlobal('ApiUtils', { get: answer('GET'), post: answer('POST') } as unknown as ApiUtilsModule)
  vi.stubGlobal('GamesCatalog', gamesCatalog)
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
  vi.stubGlobal('location', { href: '', pathname: '/games/', origin: 'http://site' })
  vi.spyOn(console, 'warn').mockReturnValue()
  return { asked, answers, toasts }
}

export const refusal = (status: number, detail?: unknown) =>
  Object.assign(new Error('Request failed'), { status, detail, rawDetail: detail })
export const noAnswer = () =>
  Object.assign(new Error('Request timed out. Check your connection.'), { isTimeout: true })

/** An answer that comes when the test says so. */
export function late() {
  let give!: (value: unknown) => void
  const reply = new Promise(resolve => {
    give = resolve
  })
  return { reply, give }
}
/** Whatever was answered has been taken in. */
export const settle = () => new Promise(resolve => setTimeout(resolve))
