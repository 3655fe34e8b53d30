import { makeDecisions } from '#core/page/decisions.ts'
import { useNetwork } from '../native/network.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { sendInteraction } from './api.ts'

const decisions = makeDecisions({ whoIsHere, send: sendInteraction })
export const { decide, isNews } = decisions

/** Sends what an earlier run of the app, or a time without a network, has left. */
export const sendDecisions = () => useNetwork().online.value && decisions.sendDecisions()
window.addEventListener('lu:network-online', sendDecisions)
