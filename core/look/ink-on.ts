/** Letters that can be read on a colour such as "#ffd85e". They are dark where it is written in another way. */
export function inkOn(colour: string | undefined): '#14112f' | '#fff' {
  const [, digits] = /^#([\da-f]{6}|[\da-f]{3})$/i.exec(colour ?? '') ?? []
  if (!digits) return '#14112f'
  const whole = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits
  const [red, green, blue] = [0, 2, 4].map(at => {
    const part = Number.parseInt(whole.slice(at, at + 2), 16) / 255
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  }) as [number, number, number]
  // Above this light, dark letters stand out more than white ones.
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue > 0.2 ? '#14112f' : '#fff'
}
