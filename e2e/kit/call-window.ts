import type { Browser, Page } from '@playwright/test'
import { type Local, shortenSplash } from './fixtures.ts'
import { isConnected, started } from './page-state.ts'

declare global {
  interface Window {
    /** Every peer connection and every track that this page ever had. */
    peers: RTCPeerConnection[]
    tracks: MediaStreamTrack[]
  }
}

/** Somebody's window, signed in and able to call: the app, unless another address is given. */
export async function openCallWindow(
  browser: Browser,
  local: Local,
  nickname: string,
  address = `${local.app}/#/inbox`,
): Promise<Page> {
  const context = await browser.newContext()
  await local.signIn(context, nickname)
  await shortenSplash(context)
  await context.addInitScript(() => {
    window.peers = []
    window.tracks = []
    const Peer = window.RTCPeerConnection
    window.RTCPeerConnection = class extends Peer {
      constructor(settings?: RTCConfiguration) {
        super(settings)
        window.peers.push(this)
      }
    }
    const devices = navigator.mediaDevices
    const ask = devices.getUserMedia.bind(devices)
    devices.getUserMedia = async wanted => {
      const stream = await ask(wanted)
      window.tracks.push(...stream.getTracks())
      return stream
    }
  })
  const page = await context.newPage()
  await page.goto(address)
  // The router hears of no other address before its first screen stands.
  await started(page)
  // Nobody can be rung before.
  await isConnected(page)
  return page
}

/** Calls somebody from the chat with them. */
export async function placeCall(page: Page, to: string, type: 'Audio' | 'Video') {
  await page.evaluate(async nickname => {
    const people: { nickname: string; user_id: number; profile_secure_id: string }[] = await (
      await fetch('/local/people')
    ).json()
    const { user_id, profile_secure_id } = people.find(person => person.nickname === nickname)!
    location.hash = `#/chat/${user_id}/${profile_secure_id}`
  }, to.toLowerCase())
  await page.getByRole('button', { name: `${type} call` }).click()
}
export const accept = (page: Page) => page.getByRole('button', { name: 'Accept call' }).click()

/** What has come in from the other side so far, as the browser counts it. */
export const received = (page: Page) =>
  page.evaluate(async () => {
    const sum = { frames: 0, sound: 0, packets: 0 }
    const stats = await window.peers.at(-1)?.getStats()
    stats?.forEach(report => {
      if (report.type !== 'inbound-rtp') return
      sum.frames += report.framesDecoded ?? 0
      sum.sound += report.totalAudioEnergy ?? 0
      sum.packets += report.packetsReceived ?? 0
    })
    return sum
  })

/** How many cameras and microphones are on. */
export const live = (page: Page) =>
  page.evaluate(() => window.tracks.filter(track => track.readyState === 'live').length)
