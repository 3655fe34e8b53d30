import { computed, ref, watch } from 'vue'
import { type CategoryName, inCategory } from '#core/notifications/categories.ts'
import { ownNotifications } from '#core/notifications/own-notifications.ts'
import type { NotificationItem } from '#core/records/notifications.ts'
import { within } from '#core/time/within.ts'
import { goTo } from '#web/navigation/go-to.ts'
import { resolveRoute } from './route.ts'

/** Milliseconds that somebody waits for a read mark. It is written all the same, also after they have gone. */
const MARK_WAIT = 1000

export const own = ownNotifications(50)
watch(own.unread.value, (count = 0) => window.HeaderComponent?._updateBadge(count))

export const activeFilter = ref<CategoryName>('all')
export const filteredNotifications = computed(() =>
  inCategory(own.notices.value.value ?? [], activeFilter.value),
)

export async function onTap(item: NotificationItem, event: MouseEvent) {
  // With one of these, the browser opens it elsewhere by itself.
  const isElsewhere = event.ctrlKey || event.metaKey || event.shiftKey || event.altKey
  if (!isElsewhere) event.preventDefault()
  if (!item.is_read) await within(MARK_WAIT, own.markRead(item))
  const address = resolveRoute(item)
  if (address && !isElsewhere) goTo(address)
}
