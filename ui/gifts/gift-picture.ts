const files = import.meta.glob<string>('./pictures/*.svg', { query: '?raw', import: 'default', eager: true })

/** `./pictures/golden-flower.svg` draws the gift named "Golden Flower". */
const giftName = (path: string) =>
  path
    .replace(/^.*\/|\.svg$/g, '')
    .replace(/(^|-)(.)/g, (_, dash, letter) => (dash && ' ') + letter.toUpperCase())
const drawings = new Map(Object.entries(files).map(([path, drawing]) => [giftName(path), drawing]))

/**
 * The drawing of a gift as markup, as wide as its place; nothing for gifts that have none and show their emoji. Ask
 * once for each place: the gradients have names of their own in every copy, or all would lose their colours when the
 * first one is hidden.
 */
export function giftPicture(name: string): string | undefined {
  const copy = Math.random().toString(36).slice(2)
  return drawings.get(name)?.replace(/\blg-/g, `lg-${copy}-`)
}
