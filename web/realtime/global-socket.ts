/*
 * Starts the realtime parts of a page; the manager must be on window before initGlobalSocket runs,
 * which uses it without a check.
 */
import { whenParsed } from '#web/frame/dom.ts'
import { installQuickMatch } from '#web/quick-match/presence.ts'
import { initGlobalSocket } from './boot.ts'
import { SocketManager } from './manager.ts'
import { addCallBubbleHost, addOfflineBanner, followNetwork } from './network.ts'
import { onReconnect } from './on-reconnect.ts'

window.GlobalSocketManager = new SocketManager()
whenParsed(initGlobalSocket)
followNetwork()
onReconnect(() => window.dispatchEvent(new Event('lu:reconnected')))
addOfflineBanner()
addCallBubbleHost()
installQuickMatch()
