import { useToast } from '#ui/useToast.ts'
import { failureText } from './ask.ts'

/** Tells why a request failed, in the backend's own words where they are meant for people. */
export function sayFailed(error: unknown, refused: string, unreachable?: string) {
  const text = failureText(error, refused, unreachable)
  if (text) useToast().show(text, 'error')
}
