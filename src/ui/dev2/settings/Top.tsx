/*
 * Draws the bar above a page's content: a way back, a title and whatever the page puts at the
 * right. `Top` takes the way back from its own `onBack` or else from `useBack`, and leaves the
 * drawing to `RoundBack`, which can also be used by itself.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { useBack } from '../../back';
import { RoundButton } from '../../parts/RoundButton';
import { edged } from '../buttonLook';
import { IconBack, IconClose } from '../icons';
import { destroyInk } from './dev2You';

export type TopProps = {
  title?: string;
  right?: ReactNode;
  /** Draws the way back as a cross. */
  close?: boolean;
  /** In place of the way back that the screen has anyway. */
  onBack?: () => void;
  /** For pages that destroy something. */
  danger?: boolean;
};

/**
 * Shared by the round button and the blank slots. An empty side keeps the width of a button, so
 * the title stays in the middle; a wider `right` shifts it.
 */
const SLOT = 40;

export function Top({ title, right, close, onBack, danger = false }: TopProps) {
  const palette = useDev2();
  const back = useBack();
  const lines = useRoomyLine();
  const ink = danger ? destroyInk(palette) : palette.text;
  // `onBack` wins over the screen's own way back, and brings the button even where `back.show` is
  // false.
  return (
    <View style={styles.bar}>
      {onBack || back.show ? (
        <RoundBack onPress={onBack ?? back.go} close={close} ink={ink} />
      ) : (
        <View style={styles.slot} />
      )}
      {title ? (
        <DText s="name" weight="600" color={ink} numberOfLines={lines} accessibilityRole="header" style={styles.title}>
          {title}
        </DText>
      ) : null}
      {right || <View style={styles.slot} />}
    </View>
  );
}

type RoundBackProps = { onPress: () => void; close?: boolean; ink?: string };

export function RoundBack({ onPress, close = false, ink }: RoundBackProps) {
  const { text, fill, hair } = useDev2();
  const Icon = close ? IconClose : IconBack;
  const look = { size: SLOT, box: edged(fill, hair.base), ink: text, reach: 48 };
  return (
    <RoundButton look={look} label={close ? 'Close' : 'Back'} onPress={onPress}>
      <Icon size={18} strokeWidth={1.7} color={ink ?? text} />
    </RoundButton>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: SLOT, gap: 8 },
  title: { flex: 1, textAlign: 'center' },
  slot: { width: SLOT, height: SLOT },
});
