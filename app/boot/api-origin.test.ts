/*
 * Checks how a phone build judges the API origin it carries, first by the verdict alone, then by
 * the globals that `discoverApiBase` sets. The phone is faked as native, since that function
 * returns at once in a browser.
 */
import { expect, it, vi } from 'vitest'
import { discoverApiBase } from './api-origin.ts'
import { checkApiOrigin } from './check-api-origin.ts'

vi.mock('../native/phone.ts', () => ({ isNative: () => true }))

// Names are compared without the port, but the message shows it. `example.com.lumora.app` passes
// because it only begins with an example domain. In `api.lumora.app:443` the part before the colon
// is read as the scheme, which leaves no host.
it.each([
  ['https://api.lumora.app', undefined],
  ['https://example.com.lumora.app', undefined],
  ['http://localhost:8000', 'Mobile build has an invalid API host baked in: localhost:8000'],
  [
    'https://YOUR_PRODUCTION_API_URL',
    'Mobile build has an invalid API host baked in: your_production_api_url',
  ],
  ['https://api.example.org', 'Mobile build has an example/placeholder API host baked in: api.example.org'],
  ['/api', 'Mobile build has an invalid API URL: /api'],
  ['api.lumora.app:443', 'Mobile build has an invalid API URL: api.lumora.app:443'],
])('judges the origin %s', (origin, fault) => {
  expect(checkApiOrigin(origin)).toBe(fault)
})

it('leaves a phone build without an API rather than with a wrong one', () => {
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  // The bad origin has to come first: the globals outlive a call, so a good one before it would
  // have left `NATIVE_API_URL` set.
  discoverApiBase('http://localhost:8000')
  expect(window.NATIVE_API_URL).toBeUndefined()
  expect(window.__LU_FORCE_EMPTY_API_URL__).toBe(true)
  expect(window.__LU_API_CONFIG_ERROR__).toMatch(
    /^Mobile build has .*: localhost:8000\. .*build the app again/,
  )
  expect(told).toHaveBeenCalledWith(`[API Discovery] ${window.__LU_API_CONFIG_ERROR__}`)
  discoverApiBase('https://api.lumora.app/')
  expect(window.NATIVE_API_URL).toBe('https://api.lumora.app')
})
