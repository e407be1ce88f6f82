/*
 * Ties the app's font names to their files and has loadFonts load them in two groups. The names
 * under `text` are the ones that face returns for a weight, so a name changed in one place has to
 * change in the other.
 */
import BebasNeue from '../../../assets/fonts/BebasNeue-Regular.ttf';
import Caveat from '../../../assets/fonts/Caveat-Bold.ttf';
import Bold from '../../../assets/fonts/Geologica-Bold.ttf';
import Light from '../../../assets/fonts/Geologica-Light.ttf';
import Medium from '../../../assets/fonts/Geologica-Medium.ttf';
import Regular from '../../../assets/fonts/Geologica-Regular.ttf';
import SemiBold from '../../../assets/fonts/Geologica-SemiBold.ttf';
import Pacifico from '../../../assets/fonts/Pacifico-Regular.ttf';
import PlayfairDisplay from '../../../assets/fonts/PlayfairDisplay-Bold.ttf';
import SpaceMono from '../../../assets/fonts/SpaceMono-Bold.ttf';
import { reported } from '@/backend/client/report';
import { loadFonts } from '@/platform/screen/fonts';

/**
 * Undefined until the first call, then the one promise that callers share.
 */
let loading: Promise<void> | undefined;

/** Loads the app's faces once. Until it completes, texts show in a font of the phone. Never fails. */
export function loadFaces(): Promise<void> {
  // The promise is stored before it settles, so calls made meanwhile start no second load. It
  // stays after a failure too, so a later call doesn't try again.
  loading ??= loadFonts({
    text: {
      'Geologica-Light': Light,
      'Geologica-Regular': Regular,
      'Geologica-Medium': Medium,
      'Geologica-SemiBold': SemiBold,
      'Geologica-Bold': Bold,
    },
    // The words on moments are set in these.
    ornament: {
      'PlayfairDisplay-Bold': PlayfairDisplay,
      'BebasNeue-Regular': BebasNeue,
      'Caveat-Bold': Caveat,
      'SpaceMono-Bold': SpaceMono,
      'Pacifico-Regular': Pacifico,
    },
  }).catch(reported('fonts'));
  return loading;
}
