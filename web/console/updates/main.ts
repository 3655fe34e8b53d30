import '../frame/console.css'
import './updates.css'
import { showBundles } from './bundles.ts'

// The page's links begin from its folder, and it may have been asked for without the last slash.
if (!location.pathname.endsWith('/')) history.replaceState(null, '', `${location.pathname}/`)
void showBundles()
