/*
 * Asks for the publisher's token, lists the active update bundles with it and offers a rollback
 * for each. The token lives only in the `api` object that `showBundles` makes and passes on to the
 * rows' buttons. A failed load replaces the whole page content by its reason, while a rollback
 * reports through alerts and reloads the page once it succeeded.
 */
import { isUnclear, UNCLEAR } from '#core/errors/unclear.ts'
import type { ActiveUpdateBundle } from '#core/records/updates.ts'
import { element } from '#web/frame/dom.ts'
import { TimedOut } from '#web/http/fetch-within.ts'
import { updatesApi } from './api.ts'
import { askToken } from './token.ts'

// Who publishes updates need not be an administrator: the page knows them by a token, which it forgets at its end.

type Api = ReturnType<typeof updatesApi>

export async function showBundles() {
  const token = await askToken()
  if (!token) return
  const api = updatesApi(token)
  const table = document.getElementById('active-bundles')!
  table.ariaBusy = 'true'
  try {
    const bundles = await api.fetchActive()
    document
      .getElementById('active-bundles-tbody')!
      .replaceChildren(...bundles.map(bundle => rowOf(bundle, api)))
  } catch (error) {
    const block = element('p', 'error-message', reasonOf(error).slice(0, 500))
    block.role = 'alert'
    document.querySelector('main')!.replaceChildren(block)
  }
  table.ariaBusy = 'false'
}

/**
 * The order matters: a timeout and a lost connection get words of their own first. A
 * `SyntaxError`, as from a reply that isn't JSON, becomes "unknown error" instead of showing the
 * parser's message.
 */
function reasonOf(error: unknown): string {
  if (error instanceof TimedOut) return 'No answer came in time.'
  // The browser's own words for a lost connection.
  if (error instanceof TypeError) return 'The service did not answer.'
  return (!(error instanceof SyntaxError) && (error as Error)?.message) || 'unknown error'
}

function localTime(date: string | null | undefined) {
  // `new Date(null)` would be the start of 1970, so a missing date is turned into an invalid one
  // and shown as nothing.
  const time = new Date(date ?? Number.NaN)
  return Number.isNaN(time.getTime()) ? '' : time.toLocaleString()
}

function rowOf(bundle: ActiveUpdateBundle, api: Api) {
  const button = element('button', 'rollback', 'Rollback…')
  button.type = 'button'
  button.addEventListener('click', () => void rollBack(bundle, api))
  const cells = [
    bundle.platform ?? '',
    bundle.channel ?? '',
    element('code', '', (bundle.bundle_sha ?? '').slice(0, 12)),
    bundle.native_version ?? '',
    bundle.min_native_version ?? '',
    localTime(bundle.published_at),
    bundle.is_rollback === true ? '✓' : '',
    button,
  ]
  return element('tr', '', ...cells.map(cell => element('td', '', cell)))
}

/**
 * Shared by all rows: while one rollback is being sent, the buttons of the others do nothing
 * either.
 */
let isSending = false

async function rollBack({ platform, channel }: ActiveUpdateBundle, api: Api) {
  if (isSending) return
  const target_bundle_sha = prompt(`Rollback ${platform}/${channel} to which SHA?`)
  // A cancel or an empty entry ends here, before `isSending` is set, so the next click works.
  if (!target_bundle_sha) return
  isSending = true
  try {
    const reply = await api.rollBack({ target_bundle_sha, platform, channel })
    // Comes before the check of `ok`, because an unclear reply must not be told as a failure: the
    // rollback may have happened.
    if (isUnclear(reply)) alert(`Network error: ${UNCLEAR}`)
    else if (!reply.ok) alert(`Failed: ${(await reply.text()).slice(0, 300)}`)
    else {
      alert('Rolled back. Refreshing.')
      location.reload()
    }
  } catch {
    alert(`Network error: ${UNCLEAR}`)
  }
  isSending = false
}
