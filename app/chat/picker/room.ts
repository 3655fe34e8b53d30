import { ref } from 'vue'

/** Pixels that the open picker takes from the screen's foot: the field for which it picks stands above it. */
export const pickerRoom = ref(0)
