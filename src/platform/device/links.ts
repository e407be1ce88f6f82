/*
 * Hands links to and from the system through React Native's Linking; the function that onLink
 * returns ends the listening.
 */
import { Linking } from 'react-native';
import type { Links } from './links.types';

export const links: Links = {
  opening: () => Linking.getInitialURL(),
  onLink(listener) {
    const subscription = Linking.addEventListener('url', ({ url }) => listener(url));
    return () => subscription.remove();
  },
  open: async (address) => void (await Linking.openURL(address)),
};
