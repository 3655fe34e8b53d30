import { createSocket, type RemoteInfo, type Socket } from 'node:dgram'
import { networkInterfaces } from 'node:os'
import type { Page } from '@playwright/test'

/** Both windows run on this machine. Before a camera is on, browsers hide its address behind a name of their own. */
const ownAddress = () =>
  Object.values(networkInterfaces())
    .flat()
    .find(found => found?.family === 'IPv4' && !found.internal)?.address ?? '127.0.0.1'

/**
 * Puts a relay of our own between two windows: the first reaches the second through it only, the second knows no
 * address of the first. Has to be called before the windows call each other. Returns what breaks every way there is by
 * then for good, as when a phone leaves its network.
 */
export async function putBetween(first: Page, second: Page): Promise<() => void> {
  const ways: Socket[] = []
  const open = async (given: string, port: number): Promise<number> => {
    const address = given.endsWith('.local') ? ownAddress() : given
    const way = createSocket('udp4').unref()
    ways.push(way)
    let caller: RemoteInfo | undefined
    way.on('message', (packet, from) => {
      if (from.port !== port) caller = from
      const to = from.port === port ? caller : { address, port }
      if (to) way.send(packet, to.port, to.address)
    })
    await new Promise<void>(done => way.bind(0, done))
    return way.address().port
  }
  await first.exposeFunction('openWay', open)
  for (const page of [first, second])
    await page.evaluate(() => {
      const { addIceCandidate, setRemoteDescription } = RTCPeerConnection.prototype
      const { openWay } = window as unknown as {
        openWay?: (address: string, port: number) => Promise<number>
      }
      RTCPeerConnection.prototype.setRemoteDescription = function (description: RTCSessionDescriptionInit) {
        const sdp = description.sdp?.replace(/^a=candidate.*\r\n/gm, '')
        return Reflect.apply(setRemoteDescription, this, [{ type: description.type, sdp }])
      }
      RTCPeerConnection.prototype.addIceCandidate = async function (given?: RTCIceCandidateInit | null) {
        const parts = given?.candidate?.split(' ') ?? []
        if (!openWay || parts[2] !== 'udp' || parts[4]?.includes(':')) return
        parts[5] = String(await openWay(parts[4]!, Number(parts[5])))
        return Reflect.apply(addIceCandidate, this, [{ ...given, candidate: parts.join(' ') }])
      }
    })
  return () => {
    for (const way of ways.splice(0)) way.close()
  }
}
