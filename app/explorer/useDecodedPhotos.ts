import { ref, watch } from 'vue'
import { photoSlots } from './card-facts.ts'
import { useExplorerDeck } from './useExplorerDeck.ts'

const AHEAD = 3

/** Holds the first photos of the next cards decoded, so that none of them appears in pieces. */
export function useDecodedPhotos() {
  const { deck, currentUser } = useExplorerDeck()
  /** The photo on top has the network to itself. */
  const isTopThere = ref(false)
  // Asked for before the cards are drawn, which takes a slow phone a while.
  const top = new Image()
  top.src = (currentUser.value && photoSlots(currentUser.value)[0]) || ''
  void top
    .decode()
    .catch(() => {})
    .then(() => {
      isTopThere.value = true
    })
  let held = new Map<string, HTMLImageElement>()

  watch(
    () => {
      if (!isTopThere.value) return []
      const next = deck.queue.slice(deck.position + 1, deck.position + 1 + AHEAD)
      return next.map(user => photoSlots(user)[0]).filter(address => !!address) as string[]
    },
    addresses => {
      held = new Map(
        addresses.map(address => {
          const image = held.get(address) ?? new Image()
          if (!image.src) {
            image.src = address
            // The card itself shows what can't be loaded.
            image.decode().catch(() => {})
          }
          return [address, image]
        }),
      )
    },
  )
}
