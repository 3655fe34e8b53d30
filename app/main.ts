import './main.css'
import { keepPlace } from '#core/page/keep-place.ts'
import { setHost } from '#ui/host.ts'
import { bootstrapApp } from './boot/bootstrap.ts'
import { useHaptics } from './native/haptics.ts'
import { useKeyboard } from './native/keyboard.ts'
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

setHost({ haptics: useHaptics(), useKeyboard })
keepPlace()

if (!passSecondFactorOn()) void bootstrapApp()
