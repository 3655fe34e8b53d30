/*
 * Two pages of a duel work out every shot by themselves and must agree to the last digit. Browsers round sums and
 * products alike, but not their own sines.
 */
const TURN = 2 * Math.PI

export function sin(angle: number): number {
  let x = angle - TURN * Math.round(angle / TURN)
  if (Math.abs(x) > Math.PI / 2) x = Math.sign(x) * Math.PI - x
  const square = x * x
  let sum = 1
  for (let n = 20; n > 0; n -= 2) sum = 1 - (sum * square) / (n * (n + 1))
  return x * sum
}

export const cos = (angle: number) => sin(angle + Math.PI / 2)
