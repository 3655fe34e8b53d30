import { ref } from 'vue'

const hideTabs = ref(false)

/** Set by the live screen while it needs the whole display. */
export const useTabBarVisibility = () => ({ hideTabs })
