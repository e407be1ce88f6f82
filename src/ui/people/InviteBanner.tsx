import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { GChevron } from './glyphs';
import { CountBadge } from './marks';

type Props = { count: number; words: string; onPress?: () => void };

/** Tells of invitations that wait for an answer. */
export function InviteBanner({ count, words, onPress }: Props) {
  const { accent, accentA } = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={`${count} ${words.toLowerCase()}`}
      onPress={onPress}
      style={[styles.banner, { backgroundColor: accent.wash, borderColor: accentA(0.35) }]}
    >
      <CountBadge count={count} />
      <DText s="body.sm" style={styles.words}>
        {words}
      </DText>
      <GChevron size={17} strokeWidth={1.8} color={accent.text} />
    </Press>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 12,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  words: { flex: 1 },
});
