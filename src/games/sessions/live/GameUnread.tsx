/*
 * Fills the frame while there is no game to draw: a line when it is gone, the error with a retry
 * when reading failed, and a shimmer for any other phase.
 */
import { View } from 'react-native';
import { Shimmer } from '@/design/motion/Shimmer';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';
import { GameFrame } from '@/games/kit/frame/GameFrame';
import { Button } from '@/ui/classic/Button';
import type { LiveState } from './liveState';

/**
 * Only these two fields are taken, so a caller can spread its whole live state or name a phase of
 * its own.
 */
type Props = Pick<LiveState<unknown>, 'phase' | 'error'> & { onRetry: () => void };

/** Stands until there is a game to show. */
export function GameUnread({ phase, error, onRetry }: Props) {
  const { c } = useTheme();
  return (
    <GameFrame title="Game">
      {phase === 'gone' ? (
        <Text color={c['text.muted']}>This game isn't here any more.</Text>
      ) : phase === 'failed' ? (
        <>
          <Text color={c['text.muted']} accessibilityLiveRegion="assertive">
            {error}
          </Text>
          <Button kind="secondary" label="Try again" onPress={onRetry} />
        </>
      ) : (
        <GameLoading />
      )}
    </GameFrame>
  );
}

/**
 * `accessible` joins both blocks into one element, so a screen reader meets a single progress bar
 * and not two nameless shapes.
 */
export function GameLoading() {
  return (
    <View accessible accessibilityRole="progressbar" accessibilityLabel="Loading the game" style={{ gap: 18 }}>
      <Shimmer width="50%" height={22} />
      <Shimmer height={280} radius={22} />
    </View>
  );
}
