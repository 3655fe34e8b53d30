/** What the service takes of a newcomer. */
export const NICKNAME_LIMIT = 30
export const BIO_LIMIT = 200
/** Of the people that somebody looks for. */
export const OLDEST = 99
/** Miles. */
export const NEAREST = 5
export const FARTHEST = 200
