const blockedHosts = ['localhost', '127.0.0.1', '0.0.0.0', 'your_production_api_url', 'api.lumora.example']
const exampleDomains = ['example.com', 'example.org', 'example.net']

/** Says what is wrong with an API origin that a phone build carries, or nothing when it can be used. */
export function checkApiOrigin(origin: string): string | undefined {
  let address: URL | undefined
  try {
    address = new URL(origin)
  } catch {}
  // An address without its scheme can be read, too, but names no host then.
  if (!address?.host) return `Mobile build has an invalid API URL: ${origin}`
  const { host, hostname: name } = address
  if (blockedHosts.includes(name)) return `Mobile build has an invalid API host baked in: ${host}`
  if (exampleDomains.some(domain => name === domain || name.endsWith(`.${domain}`)))
    return `Mobile build has an example/placeholder API host baked in: ${host}`
}
