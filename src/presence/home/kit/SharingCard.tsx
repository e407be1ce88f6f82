/*
 * Shows the user's sharing state in a glass card, with at most one round button at its end. `held`
 * decides everything: while it is null the place shows and the button pauses, otherwise the reason
 * shows and a resume button appears if `onResume` is given.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { GlassCard } from '@/ui/dev2/cards';
import { IconPause, IconPlay } from '@/ui/dev2/icons';
import { PlaceLine } from './PlaceLine';
import { RoundIcon } from './RoundIcon';

/** Why nothing is shared, and what ends that if the user can. */
export type Held = { title: string; line: string; onResume?: () => void };

type Props = {
  name: string;
  photo: string | null;
  place: string | null;
  held: Held | null;
  onPress: () => void;
  onPause: () => void;
};

/** What the user's people see of them. */
export function SharingCard({ name, photo, place, held, onPress, onPause }: Props) {
  const { muted, accent } = useDev2();
  const title = held?.title ?? "You're sharing";
  const line = held?.line ?? place;
  // Without `held`, the place Yaba gives "You're sharing, Yaba. Set your feeling." and no place
  // gives "You're sharing. Set your feeling.", as the filter drops the null before the comma is
  // set.
  const spoken = held ? `${title}. ${held.line}` : `${[title, place].filter(Boolean).join(', ')}. Set your feeling.`;
  // The round button stands beside the Press and not within it, so that it keeps a press and a
  // spoken label of its own.
  return (
    <GlassCard style={styles.card}>
      <Press accessibilityRole="button" accessibilityLabel={spoken} onPress={onPress} style={styles.press}>
        <RingedHex
          size={40}
          tone="you"
          letter={name}
          uri={photo}
          letterSize={15}
          ring={held ? muted : accent.text}
          ringWidth={2.5}
        />
        <View style={styles.words}>
          <DText s="row.strong">{title}</DText>
          {line && <PlaceLine>{line}</PlaceLine>}
        </View>
      </Press>
      {!held && <RoundIcon label="Pause sharing" icon={IconPause} onPress={onPause} />}
      {held?.onResume && <RoundIcon label="Start sharing again" icon={IconPlay} filled onPress={held.onResume} />}
    </GlassCard>
  );
}

/**
 * The minimum width of 0 lets the words shrink, so a long line leaves the button its room.
 */
const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: space.g12 },
  press: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: space.g12 },
  words: { flex: 1, minWidth: 0, gap: space.g2 },
});
