import './main.css'
import { io } from 'socket.io-client'
import type { Connection } from '#core/globals/realtime.ts'
import { bootstrapApp } from './boot/bootstrap.ts'
import { passSecondFactorOn } from './signin/provider-second-factor.ts'

// The shared realtime module opens its connection with it.
window.io = io as unknown as (address: string) => Connection

// An iPhone shows the pressed state of buttons only on pages that listen for touches.
document.addEventListener('touchstart', () => {}, { passive: true })

if (!passSecondFactorOn()) void bootstrapApp()
