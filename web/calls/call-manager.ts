/*
 * Puts the calls' entry points on `window`, and a logger unless there is one.
 */
import { isValidSDP } from '#core/records/calls.ts'
import { CallManager } from './manager.ts'

window.CallManager = CallManager
window.isValidSDP = isValidSDP
window.MessagesCallDebug ??= (...values) => {
  try {
    if (localStorage.getItem('debug:calls') === '1') console.debug(...values)
  } catch {}
}
