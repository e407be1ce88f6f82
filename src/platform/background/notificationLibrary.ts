/** The library starts listening for push tokens as soon as it loads, so it loads with its first use. */
export const library = (): typeof import('expo-notifications') => require('expo-notifications');
