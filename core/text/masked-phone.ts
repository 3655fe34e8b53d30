/** The end of a phone number, or nothing where it has no digits. */
export function maskedPhone(phone?: string | null): string {
  const digits = (phone ?? '').replace(/\D/g, '')
  return digits && `•••• ${digits.slice(-4)}`
}
