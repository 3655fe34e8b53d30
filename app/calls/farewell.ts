import { readonly, ref } from 'vue'

/** Milliseconds in which it can be read. */
const READ = 2500

const words = ref('')
let reading: ReturnType<typeof setTimeout> | undefined

/** Says, where the call was, that the other side ended it. */
export function bidFarewell(name: string) {
  clearTimeout(reading)
  words.value = name ? `${name} ended the call` : 'The call has ended'
  reading = setTimeout(forgetFarewell, READ)
}
export function forgetFarewell() {
  clearTimeout(reading)
  words.value = ''
}
export const farewell = readonly(words)
