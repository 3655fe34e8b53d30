// Databases on the device with files that the service hasn't got yet. Each file names its owner and waits for them.

/** The app's photos for parties. */
export const PHOTO_DATABASE = 'lu_waiting_photos'
/** What hosts have chosen for a party on the site. */
export const PARTY_FILES_DATABASE = 'lu_party_files'
/** Files and voice notes of chats. The id of their sender follows. */
export const MESSAGE_FILES_DATABASE = 'lu_unsent_files_'
