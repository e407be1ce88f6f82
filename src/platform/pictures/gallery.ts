/*
 * Saves a file into the phone's library once the user allows it.
 */
import { fileAddress } from '../files/fileAddress';
import type { SaveToGallery } from './gallery.types';

export const saveToGallery: SaveToGallery = async (file) => {
  const { Asset, requestPermissionsAsync } = await import('expo-media-library');
  // `true` asks for leave to add, not to read.
  const { granted } = await requestPermissionsAsync(true, ['photo', 'video']);
  if (!granted) return 'denied';
  await Asset.create(fileAddress(file));
  return 'saved';
};
