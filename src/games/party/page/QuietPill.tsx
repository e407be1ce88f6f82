/*
 * Draws a pill with no ground or border, its words in softened ink, and hands all other props to
 * PillButton.
 */
import type { ComponentProps } from 'react';
import { useTrivia } from '@/games/kit/look/gameLook';
import { pillText } from '@/games/kit/look/pillText';
import { PillButton } from '@/ui/parts/PillButton';

/** A button that is only words. */
export function QuietPill(button: Omit<ComponentProps<typeof PillButton>, 'look'>) {
  const { w } = useTrivia();
  return <PillButton look={{ box: { minHeight: 44 }, text: pillText(14), ink: w(0.75) }} {...button} />;
}
