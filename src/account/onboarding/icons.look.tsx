/*
 * Lays the icons out on a sheet, once at 22 and once at 66.
 */
import { IconSheet } from '@/testing/iconSheet';
import * as icons from './icons';

export const InTiles = () => <IconSheet sets={{ icons }} size={22} strokeWidth={1.7} />;
export const Large = () => <IconSheet sets={{ icons }} size={66} strokeWidth={1.7} />;
