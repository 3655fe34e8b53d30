// A unit test that reaches for the network is a mistake; a test that needs a reply stubs `fetch`.
// Assigned, not stubbed, since stubs are taken back before each test.
globalThis.fetch = address => {
  throw new Error(`A unit test asked the network for ${address}`)
}
