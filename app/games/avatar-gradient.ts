const gradients = [
  ['#ec1380', '#d9116a'],
  ['#60a5fa', '#2563eb'],
  ['#34d399', '#059669'],
  ['#fbbf24', '#d97706'],
  ['#fb7185', '#e11d48'],
  ['#fca5a5', '#dc2626'],
  ['#5eead4', '#0d9488'],
  ['#fdba74', '#ea580c'],
] as const

/** The ground of a player without a photo. The same name always has the same one. */
export function avatarGradient(name?: string | null): string {
  const [from, to] = gradients[(name || '\0').charCodeAt(0) % gradients.length]!
  return `linear-gradient(135deg, ${from}, ${to})`
}
