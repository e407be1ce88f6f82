/*
 * Shows the state of a game as one line of text, or as grey shapes while the questions load. The
 * tone picks both the colour and how urgently a screen reader speaks: quiet waits its turn, error
 * breaks in and clock stays silent.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Shimmer } from '@/design/motion/Shimmer';
import { destroyColours } from '@/ui/destroyColours';
import { GText } from '../look/GText';
import { useTrivia } from '../look/gameLook';

type Props = {
  /** What changes each second isn't read out. */ tone?: 'quiet' | 'clock' | 'error';
  children: ReactNode;
};

/** How the game or its setup is doing. */
export function TriviaLine({ children, tone = 'quiet' }: Props) {
  const { w, light } = useTrivia();
  return (
    <GText
      size={14}
      lh={20}
      color={tone === 'error' ? destroyColours[light ? 'light' : 'dark'] : w(0.7)}
      aria-live={({ quiet: 'polite', clock: 'off', error: 'assertive' } as const)[tone]}
    >
      {children}
    </GText>
  );
}

/** Stands where the questions will. */
export function TriviaLoading() {
  // The outer view speaks for the whole placeholder as one progress bar; the shapes inside, one
  // for the question and four for the answers, are hidden from screen readers.
  return (
    <View accessible accessibilityRole="progressbar" accessibilityLabel="Loading the questions" style={{ gap: 12 }}>
      <View aria-hidden style={{ gap: 12 }}>
        <Shimmer height={150} radius={24} />
        {['A', 'B', 'C', 'D'].map((answer) => (
          <Shimmer key={answer} height={60} radius={18} />
        ))}
      </View>
    </View>
  );
}
