import { statSync } from 'node:fs'
import { serveStatic } from '@hono/node-server/serve-static'

/**
 * What a page may load scripts from, and who may show it in a frame: only pages of its own address, as the app does
 * with games. The README names the same for a deployment.
 */
const PAGE_POLICY = [
  "script-src 'self' 'unsafe-inline' http://localhost:*",
  "object-src 'none'",
  "base-uri 'self'",
  "frame-ancestors 'self'",
].join('; ')

/** Files whose name changes with their content. */
const NEVER_CHANGES = /\/assets\/[^/]+-[\w-]{8}\.\w+$/

/**
 * Serves a built tree. Browsers keep what can't change, and ask whether the rest did. `fileOf` gives the place of an
 * address that has no file of its own.
 */
export const builtFiles = (root: string, fileOf?: (path: string) => string) =>
  serveStatic({
    root,
    rewriteRequestPath: fileOf,
    onFound(path, http) {
      const { size, mtimeMs } = statSync(path)
      http.header('ETag', `W/"${size}-${Math.floor(mtimeMs)}"`)
      http.header('Cache-Control', NEVER_CHANGES.test(path) ? 'max-age=31536000, immutable' : 'no-cache')
      if (path.endsWith('.html')) http.header('Content-Security-Policy', PAGE_POLICY)
    },
  })
