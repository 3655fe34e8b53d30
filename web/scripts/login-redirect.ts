/*
 * Leads the browser on where `signInAddress` gives another address; `replace` keeps the present
 * one out of the history.
 */
import { signInAddress } from '#web/lib/session/origins.ts'

const rightAddress = signInAddress(location, window.getCanonicalOrigin?.())
if (rightAddress) location.replace(rightAddress)
