const { API_ORIGIN = '', SITE_ORIGIN = 'https://lumora.example', CAPTCHA_SCRIPT = '' } = process.env

/** What a build is told about its surroundings, by environment variables. The sources know it by these names. */
export const settings = {
  /** The origin that a phone build talks to; see checkApiOrigin for what is refused. */
  __API_ORIGIN__: JSON.stringify(API_ORIGIN),
  /** The service's public web site. */
  __SITE_ORIGIN__: JSON.stringify(SITE_ORIGIN),
  /** The captcha service's page script. Without one, the local backend's stand-in is asked. */
  __CAPTCHA_SCRIPT__: JSON.stringify(CAPTCHA_SCRIPT || '/local/captcha.js'),
}
