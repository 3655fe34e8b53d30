import { ref, shallowRef } from 'vue'

/** A question about one of several things. It can still be read while its sheet slides out. */
export function question<Target>() {
  const about = shallowRef<Target>()
  const isOpen = ref(false)
  return {
    about,
    isOpen,
    ask(target: Target) {
      about.value = target
      isOpen.value = true
    },
    /** For an answer that comes late: the question may be about another one by now. */
    closeFor(target: Target) {
      if (about.value === target) isOpen.value = false
    },
  }
}
