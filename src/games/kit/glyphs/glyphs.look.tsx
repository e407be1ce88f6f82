/*
 * Shows the game icons on a sheet, in the default size and at 64.
 */
import { IconSheet } from '@/testing/iconSheet';
import * as icons from './icons';

export const Usual = () => <IconSheet sets={{ Games: icons }} />;
export const Large = () => <IconSheet sets={{ Games: icons }} size={64} />;
