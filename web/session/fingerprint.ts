/** The hash as lower-case hexadecimal digits. */
export function hashOf(text: string): string {
  let hash = 0
  for (let i = 0; i < text.length; i++) hash = (31 * hash + text.charCodeAt(i)) | 0
  return Math.abs(hash).toString(16)
}

/** Tells this browser on this device from others, without storing anything. */
export function deviceFingerprint(): string {
  const canvas = document.createElement('canvas')
  const pen = canvas.getContext('2d')
  if (pen) {
    pen.textBaseline = 'top'
    pen.font = '14px Arial'
    pen.fillText('Device fingerprint', 2, 2)
  }
  return hashOf(
    [
      navigator.userAgent,
      navigator.language,
      `${screen.width}x${screen.height}`,
      new Date().getTimezoneOffset(),
      canvas.toDataURL(),
    ].join('|'),
  )
}
