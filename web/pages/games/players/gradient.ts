const gradients = [
  ['#ec1380', '#b30f63'],
  ['#8b5cf6', '#5b21b6'],
  ['#3b82f6', '#1e40af'],
  ['#14a38b', '#0f5f59'],
  ['#e8842c', '#a8430f'],
  ['#e5484d', '#a11d33'],
  ['#6d7a94', '#374357'],
] as const

/** The ground of somebody without a photo. The same name always has the same one. */
export function getGradient(name?: string | null): string {
  const [from, to] = gradients[(name || '\0').charCodeAt(0) % gradients.length]!
  return `linear-gradient(135deg, ${from}, ${to})`
}
