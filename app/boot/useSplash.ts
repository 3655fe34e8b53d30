import { ref } from 'vue'
import { useRouter } from 'vue-router'
import { useLater } from '#ui/useLater.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { platform } from '../native/phone.ts'
import { hideSplashScreen } from '../native/splash-screen.ts'

/** Milliseconds: the heart beats once at least, and no longer than it takes somebody to doubt. */
const SHORTEST = 2000
const LONGEST = 8000
/** The page's launch splash has faded. */
const FADED = 350
/** An iPhone may hold its own splash until somebody takes it away. */
const AT_LAST = 5000

const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** Takes the start from the phone's splash over the page's own one to the first screen. */
export function useSplash() {
  // A call may start an iPhone's app out of sight, where no animation ever ends. Its voice must not wait for one.
  const splashVisible = ref(!document.hidden)
  const splashReady = ref(false)
  const later = useLater()

  useWindowEvent('lu:splash-overlay-painted', hideSplashScreen, { once: true })
  if (platform() === 'ios') later(hideSplashScreen, AT_LAST)
  useWindowEvent(
    'lu:pre-launch-exit',
    () =>
      later(() => {
        splashReady.value = true
      }, FADED),
    { once: true },
  )

  const first = useRouter()
    .isReady()
    .catch(() => {})
  void Promise.race([Promise.all([first, wait(SHORTEST)]), wait(LONGEST)]).then(() => {
    void hideSplashScreen()
    window.dispatchEvent(new CustomEvent('lu:pre-launch-exit'))
  })

  return { splashVisible, splashReady }
}
