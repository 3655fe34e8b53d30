/** Minutes and seconds of a call. An hour is 60 minutes. */
export function durationText(seconds: number): string {
  const two = (value: number) => String(value).padStart(2, '0')
  return `${two(Math.floor(seconds / 60))}:${two(seconds % 60)}`
}
