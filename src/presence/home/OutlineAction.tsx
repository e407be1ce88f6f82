/*
 * Gives the shared pill button a look made from the theme's page, hair and text colours. Label,
 * icon and press pass through unchanged.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { size, space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { edged } from '@/ui/dev2/buttonLook';
import { PillButton } from '@/ui/parts/PillButton';

type Props = { label: string; icon: ReactNode; onPress: () => void };

/** A quiet button that shares its row with others. */
export function OutlineAction(button: Props) {
  const { page, hair, text } = useDev2();
  const look = {
    box: [styles.button, edged(page, hair.base)],
    text: dev2Text('label'),
    ink: text,
    oneLine: true,
    gap: space.g6,
  };
  return <PillButton {...button} look={look} />;
}

/**
 * Flex 1 shares the row evenly, and a minWidth of 0 lets a long label shrink without pushing its
 * neighbours out.
 */
const styles = StyleSheet.create({
  button: { flex: 1, minWidth: 0, minHeight: size.segment + space.g8, paddingHorizontal: space.g8 },
});
