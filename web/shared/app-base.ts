/*
 * Puts the imported `AppBase` on the window for code without imports.
 */
import { AppBase } from '../lib/app-base.ts'

window.AppBase = AppBase
