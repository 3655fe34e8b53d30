import { onScopeDispose, type Ref, ref } from 'vue'
import type { AppToGameMessage } from '#core/globals/games.ts'
import { setPlaying } from '#core/page/playing.ts'
import { useLater } from '#ui/useLater.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useHaptics } from '../../native/haptics.ts'
import { bridgePage, fitCanvases, stylePage } from './embed-page.ts'
import { useGameMessages } from './useGameMessages.ts'

/** Milliseconds after which a game is shown, however far it has come. */
const PATIENCE = 4000
/** Milliseconds that a new page needs before it can be told to sound. */
const SETTLE = 300

/** The frame in which the page of a game runs. `screen` is the element around it. */
export function useGameFrame(
  gameId: string,
  frame: Readonly<Ref<HTMLIFrameElement | null>>,
  screen: Readonly<Ref<HTMLElement | null>>,
  hearMatch: (is: 'finished' | 'settled') => void,
) {
  const later = useLater()
  const { impact } = useHaptics()
  const isLoading = ref(true)
  const isMuted = ref(false)
  /** This build has no page for the game. */
  const isMissing = ref(false)
  /** Most games are dark in both themes; some follow the app's. */
  const isDark = ref(true)
  /** Each run has a frame of its own. */
  const run = ref(0)

  const view = () => frame.value?.contentWindow
  const tell = (message: AppToGameMessage) => {
    try {
      view()?.postMessage(message, location.origin)
    } catch {}
  }
  useGameMessages(
    view,
    muted => {
      isMuted.value = muted
    },
    hearMatch,
  )

  let waiting: ReturnType<typeof setTimeout> | undefined
  function load() {
    isLoading.value = true
    clearTimeout(waiting)
    waiting = setTimeout(() => {
      isLoading.value = false
    }, PATIENCE)
  }
  load()
  onScopeDispose(() => clearTimeout(waiting))

  function onLoad() {
    isLoading.value = false
    const page = frame.value?.contentDocument
    if (!page || !screen.value) return
    // What a server sends for an address that it doesn't know has no scripts.
    isMissing.value = !page.querySelector('script')
    isDark.value = isMissing.value || !!page.body.closest('.dark')
    try {
      stylePage(page, gameId, screen.value)
      bridgePage(page)
      page.defaultView!.__LU_MOBILE_SPA__ = true
      later(() => tell({ type: 'audio-unlock' }), SETTLE)
    } catch (error) {
      console.warn('[GamePlayer] Could not inject embed styles:', error)
    }
    try {
      fitCanvases(page)
    } catch (error) {
      console.warn('[GamePlayer] Canvas rescale pass failed:', error)
    }
  }
  function restyle() {
    const page = frame.value?.contentDocument
    if (page?.head && screen.value) stylePage(page, gameId, screen.value)
  }
  // The phone was turned. Some tell their safe areas a moment later.
  useWindowEvent('resize', () => {
    restyle()
    later(restyle, SETTLE)
  })

  function toggleSound() {
    isMuted.value = !isMuted.value
    void impact('light')
    tell({ type: 'mute-toggle', muted: isMuted.value })
  }
  function reload() {
    setPlaying(false)
    isMissing.value = false
    load()
    run.value++
  }

  return { isLoading, isMuted, isMissing, isDark, run, onLoad, toggleSound, reload }
}
