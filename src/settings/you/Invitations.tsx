import { router } from 'expo-router';
import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Badge } from '@/ui/dev2/Badge';
import { IconChevron } from '@/ui/dev2/icons';
import { useWaiting } from './useWaiting';

/** Leads to what waits for an answer, the user's own or that of others. */
export function Invitations() {
  const { accent, accentA } = useDev2();
  const waiting = useWaiting();
  const line = lineFor(waiting);
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={line}
      onPress={() => router.navigate('/invitations')}
      style={[styles.banner, { backgroundColor: accent.wash, borderColor: accentA(0.35) }]}
    >
      {waiting.forMe > 0 && <Badge large count={waiting.forMe} />}
      <DText s="label" weight="400" style={styles.line}>
        {line}
      </DText>
      <IconChevron size={16} color={accent.text} />
    </Press>
  );
}

function lineFor({ forMe, sent }: { forMe: number; sent: number }): string {
  if (forMe === 1) return 'Invitation waiting for your answer';
  if (forMe > 1) return `${forMe} invitations waiting for your answer`;
  return sent > 0 ? 'Your request is waiting' : 'Invitations';
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g12,
    padding: space.g16,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  line: { flex: 1, minWidth: 0 },
});
