import { computed } from 'vue'
import { fetchGallery, fetchStories } from './api.ts'
import type { PartyOnPage } from './useParty.ts'
import { useReading } from './useReading.ts'

/** What people show of a party: stories while it is on, a gallery for those who were there. */
export function useAlbum({ id, party, timing, onRead }: PartyOnPage) {
  const stories = useReading(() => fetchStories(id))
  const gallery = useReading(() => fetchGallery(id))
  const hasGallery = computed(
    () => timing.value.isPast && !!(party.value?.is_host || party.value?.is_approved_guest),
  )
  onRead(() => {
    void stories.read()
    if (hasGallery.value) void gallery.read()
  })
  return { stories, gallery, hasGallery }
}
