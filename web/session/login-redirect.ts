/*
 * Replaces a misplaced sign-in page's address without leaving a history entry.
 */
import { signInAddress } from './origins.ts'

const rightAddress = signInAddress(location, window.getCanonicalOrigin?.())
if (rightAddress) location.replace(rightAddress)
