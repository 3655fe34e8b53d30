/*
 * Serves a small tree from a temporary folder through Hono and checks the caching headers, the
 * page policy and the answer to a known tag.
 */
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Hono } from 'hono'
import { etag } from 'hono/etag'
import { expect, test } from 'vitest'
import { builtFiles } from './built-files.ts'

test('a browser keeps what cannot change, and asks whether the rest did', async () => {
  const root = mkdtempSync(join(tmpdir(), 'built-'))
  mkdirSync(`${root}/assets`)
  // The eight characters `D6RT71k-` before the extension are what marks the name as one that
  // changes with its content.
  writeFileSync(`${root}/assets/start-D6RT71k-.js`, '1')
  writeFileSync(`${root}/index.html`, 'old')
  const app = new Hono().get('*', etag(), builtFiles(root))
  const ask = (path: string, tag = '') => app.request(path, { headers: { 'if-none-match': tag } })

  expect((await ask('/assets/start-D6RT71k-.js')).headers.get('cache-control')).toContain('immutable')
  const page = await ask('/')
  expect(page.headers.get('cache-control')).toBe('no-cache')
  expect(page.headers.get('content-security-policy')).toContain("frame-ancestors 'self'")
  const tag = page.headers.get('etag')!
  expect((await ask('/', tag)).status).toBe(304)
  // Five bytes instead of three: the tag holds the size, so it differs even within the same
  // millisecond.
  writeFileSync(`${root}/index.html`, 'newer')
  expect(await (await ask('/', tag)).text()).toBe('newer')
})
