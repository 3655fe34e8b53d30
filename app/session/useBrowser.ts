import { closeBrowser, openInBrowser } from '../native/in-app-browser.ts'

/** The phone's in-app browser. */
export const useBrowser = () => ({ open: openInBrowser, close: closeBrowser })
