/*
 * Reads the phone's settings once, on import, from Expo's configuration.
 */
import Constants from 'expo-constants';
import type { Config } from './config.types';
import { readConfig } from './configReader';

export const config: Config = readConfig(Constants.expoConfig);
