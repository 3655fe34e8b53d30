import type { LiveFormat } from '#core/records/live.ts'

export type ControlKey = 'invite' | 'effects' | 'gifts' | 'flip' | 'mic' | 'music' | 'share-private' | 'pause'

export interface Control {
  key: ControlKey
  icon: string
  label: string
  filled?: boolean
  muted?: boolean
}

const orders: Record<LiveFormat, ControlKey[]> = {
  solo: ['effects', 'gifts', 'flip', 'mic', 'music', 'share-private', 'pause'],
  multi: ['invite', 'effects', 'gifts', 'flip', 'music', 'share-private', 'pause'],
  date: ['effects', 'gifts', 'flip', 'music', 'share-private', 'pause'],
  audio: ['invite', 'mic', 'gifts', 'music', 'share-private', 'pause'],
}

interface Situation {
  format?: LiveFormat
  /** Exactly one guest is on the stage: somebody to give to. */
  hasOneGuest: boolean
  isMuted: boolean
  hasMusic: boolean
  isMusicOn: boolean
  isPrivate: boolean
  isPaused: boolean
}

/** What a host can do now, in its order. */
export function controlsOf(now: Situation): Control[] {
  const controls: Record<ControlKey, Control | false> = {
    invite: { key: 'invite', icon: 'group_add', label: 'Invite' },
    effects: { key: 'effects', icon: 'auto_fix_high', label: 'Effects' },
    gifts: now.hasOneGuest && { key: 'gifts', icon: 'card_giftcard', label: 'Gifts', filled: true },
    flip: { key: 'flip', icon: 'flip_camera_ios', label: 'Flip' },
    mic: { key: 'mic', icon: now.isMuted ? 'mic_off' : 'mic', label: 'Mic', muted: now.isMuted },
    music: now.hasMusic && {
      key: 'music',
      icon: now.isMusicOn ? 'volume_up' : 'volume_off',
      label: 'Sound',
    },
    'share-private': now.isPrivate && { key: 'share-private', icon: 'link', label: 'Share link' },
    pause: {
      key: 'pause',
      icon: now.isPaused ? 'play_circle' : 'pause_circle',
      label: now.isPaused ? 'Resume' : 'Pause',
      filled: true,
    },
  }
  const order = orders[now.format ?? 'solo'] ?? orders.solo
  return order.flatMap(key => controls[key] || [])
}

/** How many controls stand beside "More". */
const SHOWN = 5
/** Pixels from which a window has room for one more. */
const WIDE = 700

/** What stands on the rail, and what only opens with "More". */
export function splitRail(controls: Control[], width: number): { shown: Control[]; more: Control[] } {
  const overflows = controls.length > SHOWN && (width < WIDE || controls.length > SHOWN + 1)
  const end = overflows ? SHOWN : controls.length
  return { shown: controls.slice(0, end), more: controls.slice(end) }
}
