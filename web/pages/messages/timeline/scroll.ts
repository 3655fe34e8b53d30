import { shallowRef } from 'vue'
import type ThreadList from '#ui/thread/ThreadList.vue'

/** The list on the page, while a thread is shown. It stays at its end by itself once it is there. */
export const threadList = shallowRef<InstanceType<typeof ThreadList> | null>(null)

export const scrollToBottom = () => void threadList.value?.scrollToBottom(false)
/** Brings a message into sight, for a moment in a colour of its own. */
export const showMessage = (id: unknown) => void threadList.value?.showMessage(String(id))
