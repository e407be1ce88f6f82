/*
 * Colours the phone's root view; the ground alone is enough here.
 */
import { setBackgroundColorAsync } from 'expo-system-ui';
import type { AppWindow } from './appWindow.types';

export const appWindow: AppWindow = { dress: (_theme, ground) => setBackgroundColorAsync(ground) };
