// Opened by its address, a picture may hold scripts, which would act in the name of whoever looks at it.
const HARMLESS = {
  'content-security-policy': "default-src 'none'; style-src 'unsafe-inline'; sandbox",
  'x-content-type-options': 'nosniff',
}

/** A file as somebody sent it. The README names the same headers for a deployment. */
export const sentFile = (bytes: BodyInit, type: string) =>
  new Response(bytes, { headers: { ...HARMLESS, 'content-type': type || 'application/octet-stream' } })
