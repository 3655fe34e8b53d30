/** The origin that a phone build talks to. */
declare const __API_ORIGIN__: string
/** Addresses of the shared web modules that this build has. */
declare const __SHARED_SCRIPTS__: string[]
/** The service's public web site. */
declare const __SITE_ORIGIN__: string
/** Address of the captcha service's page script; a path stands on the API's origin. */
declare const __CAPTCHA_SCRIPT__: string
