// Databases on the device with files that the service hasn't got yet. What follows is the id of their owner, for whom they
// wait.

/** The app's photos for parties. */
export const PHOTO_DATABASE = 'lu_waiting_photos_'
/** What hosts have chosen for a party on the site. */
export const PARTY_FILES_DATABASE = 'lu_party_files_'
/** Files and voice notes of chats. */
export const MESSAGE_FILES_DATABASE = 'lu_unsent_files_'
