import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GText } from '../look/GText';
import { useGM } from '../look/gameLook';
import { CloseGlyph } from './glyphs';
import { GMRound } from './gmButtons';

type Props = {
  title: string;
  subtitle?: string;
  onClose?: () => void;
  closeLabel?: string;
  /** At the end. Where the room is short, the voice pill among it gives way before the title does. */
  right?: ReactNode;
};

export function GMHeader({ title, subtitle, onClose, closeLabel = 'Close', right }: Props) {
  const gm = useGM();
  const lines = useRoomyLine();
  return (
    <View style={styles.row}>
      {onClose && (
        <GMRound label={closeLabel} onPress={onClose}>
          <CloseGlyph color={gm.stroke} />
        </GMRound>
      )}
      <View style={styles.words}>
        <GText
          size={16}
          weight="600"
          color={gm.title}
          numberOfLines={lines}
          accessibilityRole="header"
          maxFontSizeMultiplier={1.25} // or "Connect" would break beside all buttons on a small phone
        >
          {title}
        </GText>
        {subtitle ? (
          <GText size={11.5} color={gm.sub} numberOfLines={lines}>
            {subtitle}
          </GText>
        ) : null}
      </View>
      {right}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  words: { flexGrow: 1, flexShrink: 1, minWidth: 80 },
});
