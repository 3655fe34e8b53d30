import { computed } from 'vue'
import { useCurrent } from '#ui/useCurrent.ts'
import { mutual } from '../../matches/own-matches.ts'
import { useGames } from '../useGames.ts'
import { needCatalog } from '../useGamesCatalog.ts'

/** What the games tab knows of the person. */
export function useHub() {
  const { received, sent, record, popular } = useGames()
  const own = [received, sent, record]
  void needCatalog()
  useCurrent([...own, popular, mutual])

  const isMissing = computed(() => own.some(({ value }) => !value.value))
  const hasFailed = computed(() => isMissing.value && own.some(({ error }) => error.value))
  return {
    hasFailed,
    /** Nothing can be said yet: at first, and when somebody tries again after a failure. */
    isWaiting: computed(() => isMissing.value && !hasFailed.value),
    retry() {
      for (const one of own) void one.read()
    },
    /** Somebody who knows how it goes. */
    isKnown: computed(
      () => !!(record.value.value?.games_played || sent.value.value?.length || received.value.value?.length),
    ),
    match: computed(() => mutual.value.value?.[0]),
    popularGames: computed(() => popular.value.value ?? []),
  }
}
export type Hub = ReturnType<typeof useHub>
