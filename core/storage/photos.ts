/** The database on the device with photos that the service hasn't got yet. Each names its owner and waits for them. */
export const PHOTO_DATABASE = 'lu_waiting_photos'
