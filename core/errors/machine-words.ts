const said = new Set([
  // Servers and gateways, by the name of the status.
  'bad request',
  'unauthorized',
  'forbidden',
  'not found',
  'method not allowed',
  'request timeout',
  'unprocessable entity',
  'unprocessable content',
  'too many requests',
  'internal server error',
  'not implemented',
  'bad gateway',
  'service unavailable',
  'gateway timeout',
  'gateway time-out',
  // Browsers, about a lost connection.
  'failed to fetch',
  'load failed',
  'network error',
  'networkerror when attempting to fetch resource',
  'the network connection was lost',
  'the internet connection appears to be offline',
])

/** What a server or a browser says by itself. Nobody wrote it for people, so they never see it. */
export const isMachineTalk = (text: string): boolean => said.has(text.trim().toLowerCase().replace(/\.$/, ''))
