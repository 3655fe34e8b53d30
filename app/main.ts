import './main.css'
import { bootstrapApp } from './boot/bootstrap.ts'
import { passSecondFactorOn } from './signin/provider-second-factor.ts'

// iOS 16 and older Android web views lack it.
URL.canParse ??= (address, base) => {
  try {
    return !!new URL(address, base)
  } catch {
    return false
  }
}

// An iPhone shows the pressed state of buttons only on pages that listen for touches.
document.addEventListener('touchstart', () => {}, { passive: true })

if (!passSecondFactorOn()) void bootstrapApp()
