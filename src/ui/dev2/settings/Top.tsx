import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { useBack } from '../../back';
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

const SLOT = 40;

export function Top({ title, right, close, onBack, danger = false }: TopProps) {
  const palette = useDev2();
  const back = useBack();
  const lines = useRoomyLine();
  const ink = danger ? destroyInk(palette) : palette.text;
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

function RoundBack({ onPress, close = false, ink }: RoundBackProps) {
  const { text, fill, hair } = useDev2();
  const Icon = close ? IconClose : IconBack;
  return (
    <Press
      onPress={onPress}
      hitSlop={4}
      accessibilityRole="button"
      accessibilityLabel={close ? 'Close' : 'Back'}
      style={[styles.slot, styles.round, { backgroundColor: fill, borderColor: hair.base }]}
    >
      <Icon size={18} strokeWidth={1.7} color={ink ?? text} />
    </Press>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: SLOT, gap: 8 },
  title: { flex: 1, textAlign: 'center' },
  slot: { width: SLOT, height: SLOT },
  round: { alignItems: 'center', justifyContent: 'center', borderWidth: 1, borderRadius: SLOT / 2 },
});
