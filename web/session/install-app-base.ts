/*
 * Puts `AppBase` on `window` for code that doesn't import it.
 */
import { AppBase } from './app-base.ts'

window.AppBase = AppBase
