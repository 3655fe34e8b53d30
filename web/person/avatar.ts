import type { AvatarUtilsModule } from '#core/globals/interface.ts'
import { initials } from '#core/text/initials.ts'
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

  getInitials: name => (typeof name === 'string' && initials(name)) || 'U',

  getAvatarColor,

  getAvatarGradient(name) {
    if (!name) return gradient(FIRST, SECOND)
    const sum = units(name).reduce((total, unit) => total + unit, 0)
    return gradient(getAvatarColor(name), hsl(sum, 55))
  },
}
window.AvatarUtils = AvatarUtils
