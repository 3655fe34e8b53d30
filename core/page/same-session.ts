import { atSessionEnd } from './session-end.ts'

let signOuts = 0
atSessionEnd(() => signOuts++)

/** Tells later whether nobody has signed out since: otherwise an answer is about somebody who has left. */
export function sameSession(): () => boolean {
  const before = signOuts
  return () => before === signOuts
}
