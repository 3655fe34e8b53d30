/*
 * Puts the socket manager on the window first, then arranges its start for the parsed page and
 * sets up the network and quick-match helpers.
 */
import { whenParsed } from '#web/lib/dom.ts'
import { installQuickMatch } from '#web/lib/quick-match/presence.ts'
import { initGlobalSocket } from '#web/lib/realtime/boot.ts'
import { SocketManager } from '#web/lib/realtime/manager.ts'
import { addCallBubbleHost, addOfflineBanner, followNetwork } from '#web/lib/realtime/network.ts'

window.GlobalSocketManager = new SocketManager()
whenParsed(initGlobalSocket)
followNetwork()
addOfflineBanner()
addCallBubbleHost()
installQuickMatch()
