import { byGiftName } from '#ui/gifts/gift-picture.ts'

const drawings = byGiftName(
  import.meta.glob<string>('../../ui/gifts/pictures/*.svg', {
    query: '?raw',
    import: 'default',
    eager: true,
  }),
)

/**
 * The same drawing as markup, for a picture that moves as soon as it is there. As wide as its place. Ask once for each
 * place: the gradients have names of their own in every copy, or all would lose their colours when the first one is
 * hidden.
 */
export function giftDrawing(name: string): string | undefined {
  const copy = Math.random().toString(36).slice(2)
  return drawings.get(name)?.replace(/\blg-/g, `lg-${copy}-`)
}
