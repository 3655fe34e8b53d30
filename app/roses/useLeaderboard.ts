import { readonly, ref, shallowReadonly, shallowRef } from 'vue'
import { dayOf } from '#core/dates/days.ts'
import { shortText } from '#core/errors/short-text.ts'
import { failureText, isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { RoseLeaderboardEntry } from '#core/records/roses.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { useReconnect } from '../realtime/on-reconnect.ts'
import { fetchLeaderboard, PAGE_SIZE, saveIsShown } from './api.ts'

const NOT_SAVED = 'Failed to update privacy setting'

const dayName = (day: string) =>
  dayOf(day.slice(0, 10)).toLocaleDateString([], { month: 'short', day: 'numeric' })

/** The week's ranking, page by page, and whether the person takes part in it. */
export function useLeaderboard() {
  const { selection, notification } = useHaptics()
  const { show } = useToast()
  const isLeft = useIsLeft()

  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  const entries = shallowRef<RoseLeaderboardEntry[]>([])
  const page = ref(1)
  const pages = ref(1)
  const week = ref('')
  const isShown = ref(false)
  const isSaving = ref(false)

  /** Only the answer to the latest question counts, and none knows of a choice that was made after it. */
  let asking = 0
  let loads = 0
  let choices = 0

  async function read(wanted: number): Promise<void> {
    const mine = ++asking
    const before = choices
    const reply = (await fetchLeaderboard(wanted)) ?? {}
    if (mine !== asking) return
    const { leaderboard, total = 0, week_start, week_end, my_settings } = reply
    pages.value = Math.ceil(total / PAGE_SIZE) || 1
    // The ranking has become shorter meanwhile.
    if (wanted > pages.value) return read(pages.value)
    entries.value = Array.isArray(leaderboard) ? leaderboard : []
    page.value = reply.page ?? wanted
    week.value = week_start && week_end ? `Week of ${dayName(week_start)} – ${dayName(week_end)}` : ''
    if (my_settings && before === choices) isShown.value = my_settings.show_on_leaderboard
    state.value = 'loaded'
  }

  async function load(wanted = 1) {
    const mine = ++loads
    state.value = 'loading'
    try {
      await read(wanted)
    } catch (error) {
      if (mine !== loads || isLeft()) return
      state.value = 'failed'
      const { rawDetail, detail } = error as ApiErrorShape
      show(shortText(rawDetail ?? detail, 'Failed to load leaderboard'), 'error')
    }
  }

  /** Resolves with whether that page has been loaded. */
  async function goTo(wanted: number): Promise<boolean> {
    if (wanted < 1 || wanted > pages.value) return false
    void selection()
    await load(wanted)
    return state.value === 'loaded'
  }

  async function save(wish: boolean) {
    try {
      await saveIsShown(wish)
    } catch (error) {
      if (!isUnclear(error)) throw error
      // An answer may get lost though the choice was taken. The ranking knows.
      const now = await fetchLeaderboard(page.value).catch(() => Promise.reject(error))
      if (now?.my_settings?.show_on_leaderboard !== wish) throw new Error(NOT_SAVED)
    }
  }
  async function toggle() {
    if (isSaving.value) return
    isSaving.value = true
    const wish = !isShown.value
    try {
      await save(wish)
      choices++
      isShown.value = wish
      void notification('success')
      // The person's own place comes or goes.
      if (state.value === 'loaded') void read(page.value).catch(() => {})
    } catch (error) {
      void notification('error')
      show(failureText(error, NOT_SAVED), 'error')
    }
    isSaving.value = false
  }

  void load()
  useReconnect(() => state.value === 'failed' && load())
  return {
    state: readonly(state),
    entries: shallowReadonly(entries),
    page: readonly(page),
    pages: readonly(pages),
    week: readonly(week),
    isShown: readonly(isShown),
    isSaving: readonly(isSaving),
    load,
    goTo,
    toggle,
  }
}
