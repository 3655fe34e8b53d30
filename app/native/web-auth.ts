import { hasPlugin, platform, plugin } from './phone.ts'

interface WebAuthSessionPlugin {
  start(options: { url: string; callbackScheme: string }): Promise<{ callbackUrl: string }>
}
export interface AppleIdentity {
  identityToken?: string
  givenName?: string | null
  familyName?: string | null
}
interface AppleSignInPlugin {
  authorize(options: { scopes: string }): Promise<{ response: AppleIdentity }>
}

/** An iPhone's own window for signing in with a web site: it hands back the address that the site ends with. */
export const hasWebAuthSession = () => platform() === 'ios' && hasPlugin('WebAuthSession')
export const startWebAuthSession = async (url: string): Promise<string> =>
  (await plugin<WebAuthSessionPlugin>('WebAuthSession').start({ url, callbackScheme: 'lumora' })).callbackUrl

/** Apple's own dialog, which needs no web site. */
export const hasAppleSignIn = () => platform() === 'ios' && hasPlugin('SignInWithApple')
export const askApple = async (): Promise<AppleIdentity> =>
  (await plugin<AppleSignInPlugin>('SignInWithApple').authorize({ scopes: 'email name' })).response
