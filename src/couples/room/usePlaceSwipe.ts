import { Gesture } from 'react-native-gesture-handler';
import { scheduleOnRN } from 'react-native-worklets';
import { dropPress } from '@/platform/screen/drag';
import { PLACES, type PlaceKey } from '../kit/places';
import { PLACE_SWIPE, placeAfterSwipe } from '../swipe';

/** A swipe to the side, to the next place or the one before. */
export function usePlaceSwipe(place: PlaceKey, onPlace: (place: PlaceKey) => void, enabled: boolean) {
  const index = PLACES.findIndex(({ key }) => key === place);
  const show = (next: number) => onPlace(PLACES[next]?.key ?? 'chat');
  return Gesture.Pan()
    .enabled(enabled)
    .activeOffsetX([-PLACE_SWIPE.activate, PLACE_SWIPE.activate])
    .failOffsetY([-PLACE_SWIPE.fail, PLACE_SWIPE.fail])
    .onEnd(({ translationX, velocityX }) => {
      const next = placeAfterSwipe(index, PLACES.length, translationX, velocityX);
      if (next === index) return;
      dropPress(); // what lies under the finger can be pressed too
      scheduleOnRN(show, next);
    });
}
