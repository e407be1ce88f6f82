import { type Href, router } from 'expo-router';

/** A press that leads somewhere. Two quick ones lead there once, where a push would open it twice. */
export const opens = (to: Href) => () => router.navigate(to);
