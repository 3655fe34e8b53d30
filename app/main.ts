import './main.css'
import { bootstrapApp } from './boot/bootstrap.ts'
import { passSecondFactorOn } from './signin/provider-second-factor.ts'

// An iPhone shows the pressed state of buttons only on pages that listen for touches.
document.addEventListener('touchstart', () => {}, { passive: true })

if (!passSecondFactorOn()) void bootstrapApp()
