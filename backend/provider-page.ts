/*
 * Builds a local page that takes the part of a sign-in provider. Each person of the world outside
 * the crowd becomes a link, followed by one for a guest and one for leaving. All of them lead to
 * the same callback with the `request` passed in, carrying either a code from `vouch` or an error.
 */
import type { Provider } from '#core/look/provider-marks.ts'
import { vouch } from './service/provider.ts'
import type { World } from './world.ts'

/**
 * `light-dark` needs both schemes named on `:root`; without them the first colour would show on
 * dark devices too.
 */
const STYLE = `
:root { color-scheme: light dark; font: 500 17px/1.45 "Plus Jakarta Sans", system-ui, sans-serif }
body { margin: 0; min-height: 100vh; display: grid; place-items: center; padding: 24px; box-sizing: border-box;
  background: light-dark(#F3F1ED, #1A0B14); color: light-dark(#1E1B4B, #FAF8FC) }
main { width: min(100%, 400px); padding: 24px; border-radius: 32px; box-sizing: border-box;
  background: light-dark(#FFF, #281820) }
h1 { margin: 0; font-size: 1.5rem; line-height: 1.2; letter-spacing: -0.03em }
p { margin: 8px 0 16px; font-size: 0.88rem; color: light-dark(#5B5876, #CBBFC9) }
a { display: flex; align-items: center; gap: 12px; min-height: 60px; padding: 0 12px; border-radius: 16px;
  color: inherit; text-decoration: none }
a:hover { background: light-dark(#E9E5DE, #35232C) }
a:focus-visible { outline: 2.5px solid; outline-offset: 2px }
img, i { width: 44px; height: 44px; border-radius: 50%; flex: none; object-fit: cover; object-position: 50% 25%;
  background: light-dark(#E9E5DE, #35232C) }
b, small { display: block }
small { font-size: 0.78rem; color: light-dark(#656281, #AD9DAA) }
.leave { justify-content: center; border-radius: 30px; margin-top: 12px; font-weight: 700; background: light-dark(#E9E5DE, #35232C) }`

/**
 * Replaces in a single pass, so the `&` of a new entity is not escaped again. A single quote stays
 * as it is, so attributes must use double quotes.
 */
const safe = (text: string) => text.replace(/[&<>"]/g, sign => `&#${sign.charCodeAt(0)};`)

/** Plays the provider's page: whoever is chosen has proved who they are. */
export function providerPage(world: World, provider: Provider, request: string): string {
  const name = provider[0]!.toUpperCase() + provider.slice(1)
  // Two layers of escaping: URLSearchParams for the address, then `safe` for the HTML around it.
  // The `&` between the parameters becomes `&#38;`, which the browser reads back as `&`.
  const link = (result: Record<string, string>) =>
    safe(`/api/auth/${provider}/callback?${new URLSearchParams({ request, ...result })}`)
  // The code is made while the page is built, one for each row, not when somebody clicks.
  const row = (title: string, email: string, photo?: string | null) => `
<a href="${link({ code: vouch(provider, email) })}">
${photo ? `<img src="${safe(photo)}" alt="">` : '<i></i>'}
<span><b>${safe(title)}</b><small>${safe(email)}</small></span></a>`
  // The guest's address contains the number of people in the world, so it changes once that number
  // does.
  return `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${name} (stand-in)</title>
<style>${STYLE}</style>
<main>
<h1>Continue as</h1>
<p>This page stands in for ${name} on this machine.</p>
${world.people
  .filter(person => !person.crowd)
  .map(({ profile, email }) => row(profile.nick_name, email, profile.primary_photo_url))
  .join('')}
${row('Somebody new', `guest${world.people.length}@${provider}.example`)}
<a class="leave" href="${link({ error: 'access_denied' })}">Cancel</a>
</main>
</html>`
}
