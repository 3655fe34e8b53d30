import { deviceKeys } from '../storage/device.ts'

/** Milliseconds. Browsers let the timers of a hidden window run once a minute. */
const LEASE = 150_000
const RENEW = 20_000
const ASK_AGAIN = 1000
/** Two that have taken it at once: the later one has it. */
const SETTLE = 50

/**
 * Waits until no other window of this browser does the named thing. It is this one's then, until the returned function
 * runs or the window closes.
 */
export const onlyOne = (name: string): Promise<() => void> =>
  navigator.locks
    ? new Promise(take => {
        const hold = () => new Promise<void>(letGo => take(letGo))
        // Refused only where no other window can get at what is stored, or this one is about to go.
        navigator.locks.request(name, hold).catch(() => take(() => {}))
      })
    : lease(deviceKeys.onlyOne + name)

const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** For pages without a secure address, and older browsers. */
async function lease(key: string): Promise<() => void> {
  const me = Math.random().toString(36).slice(2)
  const holder = () => localStorage.getItem(key)?.split(' ') ?? []
  const isMine = () => holder()[0] === me
  const take = () => {
    try {
      localStorage.setItem(key, `${me} ${Date.now() + LEASE}`)
    } catch {
      // Without storage, the windows know nothing of each other anyway.
    }
  }
  for (;;) {
    if (!(Number(holder()[1]) > Date.now())) {
      take()
      await pause(SETTLE)
      if (isMine() || !holder().length) break
    }
    await pause(ASK_AGAIN)
  }
  const renewing = setInterval(() => isMine() && take(), RENEW)
  const letGo = () => {
    clearInterval(renewing)
    window.removeEventListener('pagehide', letGo)
    if (isMine()) localStorage.removeItem(key)
  }
  window.addEventListener('pagehide', letGo)
  return letGo
}
