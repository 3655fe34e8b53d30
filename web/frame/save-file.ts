/** Saves a file among the person's downloads. */
export function saveFile(file: Blob, name: string) {
  const link = Object.assign(document.createElement('a'), { href: URL.createObjectURL(file), download: name })
  link.click()
  // Milliseconds. An iPhone first asks whether to save it, and fetches it after that.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}
