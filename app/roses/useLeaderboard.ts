/*
 * Joins the paged ranking with the choice to appear in it, and answers both with haptics and
 * toasts. The choice has no state of its own here: it is read from the ranking's reply and written
 * back into it, so the two can't drift apart.
 */
import { computed, watch } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import { failureText } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { choice } from '#core/page/choice.ts'
import { fetchLeaderboard, saveIsShown } from '#core/roses/api.ts'
import { ranking } from '#core/roses/ranking.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'

type Shown = Awaited<ReturnType<typeof fetchLeaderboard>>
const isShownIn = (reply: Shown) => reply?.my_settings?.show_on_leaderboard

/** The week's ranking, page by page, and whether the person takes part in it. */
export function useLeaderboard() {
  const { selection, notification } = useHaptics()
  const { show } = useToast()
  const places = ranking(fetchLeaderboard)
  useCurrent([places])
  watch(places.error, error => {
    // `Object` turns null into an empty object, so destructuring doesn't throw when the error is
    // cleared.
    const { rawDetail, detail } = Object(error) as Partial<ApiErrorShape>
    if (error) show(shortText(rawDetail ?? detail, 'Failed to load leaderboard'), 'error')
  })

  const isShown = choice<boolean>(
    {
      value: computed(() => isShownIn(places.value.value ?? null)),
      // A reply without the setting counts as not shown.
      attempt: (send, isDone) => places.attempt(send, now => isDone(!!isShownIn(now))),
      // Spreading null adds nothing, so an empty reply can take the setting too.
      become: show_on_leaderboard => places.change(now => ({ ...now, my_settings: { show_on_leaderboard } })),
    },
    saveIsShown,
  )

  return {
    places,
    isShown: isShown.value,
    turn(by: 1 | -1) {
      void selection()
      return places.turn(by)
    },
    async choose(wish: boolean) {
      try {
        // A false result ends this silently: no haptics, and the ranking isn't expired.
        if (!(await isShown.choose(wish))) return
        void notification('success')
        // The person's own place comes or goes.
        places.expire()
      } catch (error) {
        void notification('error')
        show(failureText(error, 'Failed to update privacy setting'), 'error')
      }
    },
  }
}
