import { publicKeyOf, signingKey } from './update-key.ts'

const {
  API_ORIGIN = '',
  SITE_ORIGIN = 'https://lumora.example',
  PRIVACY_EMAIL = 'privacy@lumora.example',
  CAPTCHA_SCRIPT = '',
  STUN_SERVERS = '',
  APP_ID = 'app.lumora',
  UPDATE_KEYS = '',
  BUNDLE_ID = 'builtin',
} = process.env

const list = (text: string) => text.split(/[\s,]+/).filter(Boolean)

/** The host that phones fetch newer web content from. */
export const UPDATE_HOST = process.env.UPDATE_HOST || 'localhost'

/** What a build is told about its surroundings, by environment variables. The sources know it by these names. */
export const settings = {
  /** The origin that a phone build talks to; see checkApiOrigin for what is refused. */
  __API_ORIGIN__: JSON.stringify(API_ORIGIN),
  /** The app's id in the stores. */
  __APP_ID__: JSON.stringify(APP_ID),
  /** The service's public web site. */
  __SITE_ORIGIN__: JSON.stringify(SITE_ORIGIN),
  /** Where people write about their data. */
  __PRIVACY_EMAIL__: JSON.stringify(PRIVACY_EMAIL),
  /** The captcha service's page script. Without one, the local backend's stand-in is asked. */
  __CAPTCHA_SCRIPT__: JSON.stringify(CAPTCHA_SCRIPT || '/local/captcha.js'),
  /** Tell the two sides of a call under which addresses they can be reached. On one machine, nobody needs them. */
  __STUN_SERVERS__: JSON.stringify(list(STUN_SERVERS)),
  /** Who may publish web content for phones. On a developer's machine, that machine. */
  __UPDATE_KEYS__: JSON.stringify(UPDATE_KEYS ? list(UPDATE_KEYS) : [publicKeyOf(signingKey())]),
  __UPDATE_HOST__: JSON.stringify(UPDATE_HOST),
  __BUNDLE_ID__: JSON.stringify(BUNDLE_ID),
}
