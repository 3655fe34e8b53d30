/*
 * Publishes the theme on `window`, for code that doesn't import it.
 */
import { appTheme } from '#core/look/app-theme.ts'

window.APP_THEME = appTheme
