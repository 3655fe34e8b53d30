/** `./pictures/golden-flower.svg` draws the gift named "Golden Flower". */
const giftName = (path: string) =>
  path
    .replace(/^.*\/|\.svg$/g, '')
    .replace(/(^|-)(.)/g, (_, dash, letter) => (dash && ' ') + letter.toUpperCase())

/** What a glob has found in `pictures`, by the names of the gifts. */
export const byGiftName = (files: Record<string, string>) =>
  new Map(Object.entries(files).map(([path, file]) => [giftName(path), file]))

const addresses = byGiftName(
  import.meta.glob<string>('./pictures/*.svg', { query: '?url&no-inline', import: 'default', eager: true }),
)

/** The address of a gift's drawing; nothing for gifts that have none and show their emoji. */
export const giftPicture = (name: string): string | undefined => addresses.get(name)
