import { vi } from 'vitest'

// A unit test that reaches for the network is a mistake; a test that needs a reply stubs `fetch`.
vi.stubGlobal('fetch', (address: unknown) => {
  throw new Error(`A unit test asked the network for ${address}`)
})
