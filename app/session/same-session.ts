let signOuts = 0
window.addEventListener('lu:logout', () => signOuts++)

/** Tells later whether nobody has signed out since: otherwise an answer is about somebody who has left. */
export function sameSession(): () => boolean {
  const before = signOuts
  return () => before === signOuts
}
