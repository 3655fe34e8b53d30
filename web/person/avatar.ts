import type { AvatarUtilsModule } from '#core/globals/interface.ts'
import { photoAddress } from './avatar-address.ts'

const FIRST = '#ec1380'
const SECOND = '#d9116a'

/** The theme's range from magenta to rose. */
const hsl = (n: number, darkest: number) =>
  `hsl(${320 + (n % 40)}, ${65 + (n % 20)}%, ${darkest + (n % 15)}%)`
const gradient = (from: string, to: string) => `linear-gradient(135deg, ${from} 0%, ${to} 100%)`

function units(name: string): number[] {
  return Array.from({ length: name.length }, (_, i) => name.charCodeAt(i))
}

function getAvatarColor(name?: string | null): string {
  if (!name) return FIRST
  // Only the shift works on 32 bits. The sum itself may grow beyond them: everybody's colour rests on that.
  const hash = units(name).reduce((sum, unit) => unit + (sum << 5) - sum, 0)
  return hsl(Math.abs(hash), 45)
}

const AvatarUtils: AvatarUtilsModule = {
  resolveAvatarUrl: photoAddress,

  getInitials(name) {
    const words = typeof name === 'string' ? name.trim().split(/\s+/) : []
    // By whole characters: half of an emoji would show as a box.
    const [first = [], ...more] = words.map(word => [...word])
    const last = more.at(-1)
    const initials = last ? [first[0], last[0]] : first.slice(0, 2)
    return initials.join('').toUpperCase() || 'U'
  },

  getAvatarColor,

  getAvatarGradient(name) {
    if (!name) return gradient(FIRST, SECOND)
    const sum = units(name).reduce((total, unit) => total + unit, 0)
    return gradient(getAvatarColor(name), hsl(sum, 55))
  },
}
window.AvatarUtils = AvatarUtils
