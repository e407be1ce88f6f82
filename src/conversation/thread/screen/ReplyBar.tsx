import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { IconClose } from '@/ui/dev2/icons';
import { RoundButton } from '@/ui/parts/RoundButton';
import type { LineQuote } from '../threadRow';

/** The message that the next one answers. */
export function ReplyBar({ quote: { who, text }, onClose }: { quote: LineQuote; onClose: () => void }) {
  const p = useDev2();
  return (
    <View style={[styles.bar, { backgroundColor: p.raised, borderColor: p.hair.base }]}>
      <View
        accessible
        aria-live="polite"
        role="group"
        accessibilityLabel={`Replying to ${who}: ${text}`}
        style={[styles.quote, { borderColor: p.accent.base }]}
      >
        <DText s="small" weight="500" color={p.accent.text} numberOfLines={1}>
          {who}
        </DText>
        <DText s="body.sm" color={p.muted} numberOfLines={1}>
          {text}
        </DText>
      </View>
      <RoundButton look={{ size: 40, box: null, ink: p.muted, reach: 52 }} label="Don't reply" onPress={onClose}>
        <IconClose size={16} color={p.muted} />
      </RoundButton>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g10,
    marginHorizontal: space.gutter,
    marginBottom: space.g8,
    paddingVertical: space.g8,
    paddingLeft: space.g12,
    borderWidth: 1,
    borderRadius: radius.card,
  },
  quote: { flex: 1, minWidth: 0, paddingLeft: space.g10, borderLeftWidth: 2 },
});
