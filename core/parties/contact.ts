/** Only what a telephone number is made of: a host's text may hold codes that a phone would obey. */
export const dialAddress = (phone: string): string => `tel:${phone.replace(/[^\d+]/g, '')}`
export const mailAddress = (email: string): string =>
  `mailto:${encodeURIComponent(email).replace('%40', '@')}`
