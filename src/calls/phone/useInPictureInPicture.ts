import { useSyncExternalStore } from 'react';
import { askPhone, hearPhone } from './nativeCall';

const isInWindow = () => askPhone((phone) => phone.isInPictureInPicture()) === true;
const follow = (listener: () => void) => hearPhone('onPictureInPictureChange', listener);

/** Whether the app shows as a small window over another one. */
export const useInPictureInPicture = (): boolean => useSyncExternalStore(follow, isInWindow, () => false);
