/** For whoever has asked for something that needs a network. */
export const OFFLINE = 'You are offline. Please check your connection.'
