import type { ViewStyle } from 'react-native';
import type { TriviaTheme } from '@/games/kit/look/triviaTheme';

/** The ground of a card: washed in the accent when it is chosen. */
export const cardLook = ({ soft, acc, w }: TriviaTheme, isPicked = false): ViewStyle => ({
  borderWidth: 1,
  backgroundColor: isPicked ? soft : w(0.06),
  borderColor: isPicked ? acc : w(0.12),
});
