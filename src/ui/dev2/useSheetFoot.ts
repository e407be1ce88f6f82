import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { space } from '@/design/tokens/dev2Scales';

/** What a sheet keeps free at the screen's lower edge. */
export const useSheetFoot = () => Math.max(useSafeAreaInsets().bottom, space.g16) + space.g8;
