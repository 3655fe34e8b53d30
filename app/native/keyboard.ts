import { readonly, ref } from 'vue'

/** Pixels; 0 while the keyboard is closed. */
const keyboardHeight = ref(0)
const isKeyboardVisible = ref(false)
/** Pixels of the window that can be seen above the keyboard. */
const windowHeight = ref(window.innerHeight)

window.addEventListener('resize', () => {
  windowHeight.value = window.innerHeight
})

/** The phone's soft keyboard. */
export const useKeyboard = () => ({
  keyboardHeight: readonly(keyboardHeight),
  isKeyboardVisible: readonly(isKeyboardVisible),
  windowHeight: readonly(windowHeight),
})
