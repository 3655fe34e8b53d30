import { ref } from 'vue'
import { useLater } from './useLater.ts'

/** Milliseconds: long enough for screen readers to take it. */
const TOLD = 1000

/** Words for a live region. They are told once and go again, so that nobody comes across them between other things. */
export function useNews() {
  const later = useLater()
  const news = ref('')
  let count = 0
  function tell(words: string) {
    news.value = words
    const told = ++count
    later(() => {
      if (told === count) news.value = ''
    }, TOLD)
  }
  return { news, tell }
}
