import { loadAsync } from 'expo-font';
import type { LoadFonts } from './fonts.types';

/** A text doesn't change its font when that is loaded later, so all of them are loaded here. */
export const loadFonts: LoadFonts = ({ text, ornament }) => loadAsync({ ...text, ...ornament });
