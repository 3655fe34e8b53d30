import { type ToastType, useToast } from '#ui/useToast.ts'

/** Milliseconds. */
const READ = 5000

/** Answers a press on a call's button at once: behind other notices, it would come when the call is long forgotten. */
export const say = (text: string, type?: ToastType) => useToast().showOnce(text, type, READ)
