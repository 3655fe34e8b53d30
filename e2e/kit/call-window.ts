import type { Browser, Page } from '@playwright/test'
import type { Local } from './fixtures.ts'

declare global {
  interface Window {
    /** Every peer connection and every track that this page ever had. */
    peers: RTCPeerConnection[]
    tracks: MediaStreamTrack[]
  }
}

/** Somebody's window, signed in and able to call. */
export async function openCallWindow(browser: Browser, local: Local, nickname: string): Promise<Page> {
  const context = await browser.newContext()
  await local.signIn(context, nickname)
  await context.addInitScript(() => {
    const exit = () => window.dispatchEvent(new CustomEvent('lu:pre-launch-exit'))
    window.addEventListener('lu:splash-overlay-painted', () => setTimeout(exit))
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
  await page.goto(`${local.app}/#/dev/calls`)
  return page
}

export const placeCall = (page: Page, to: string, type: 'Audio' | 'Video') =>
  page
    .getByRole('listitem')
    .filter({ hasText: to })
    .getByRole('button', { name: `${type} call` })
    .click()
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
