/*
 * Turns the groups of a message into one flat list of people in a sheet over the screen. The
 * user's own row is a button that takes the reaction back, while the rows of others are plain
 * text. Nothing is removed here: onTakeBack tells the parent, and the row goes once new groups
 * come in.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Sheet } from '@/ui/dev2/Sheet';
import { OverScreen } from '@/ui/parts/OverScreen';
import { AnimatedEmoji } from '../emoji/AnimatedEmoji';
import type { ReactionGroup } from './reaction';

const TITLE = 'Reactions';

type Props = {
  groups: readonly ReactionGroup[];
  /**
   * Asked for the others only; the user's own row says "You".
   */
  nameOf: (userId: string) => string;
  /** The user's id. */
  me: string | null;
  /**
   * Gets the emoji of the user's own row, the one to take back.
   */
  onTakeBack: (emoji: string) => void;
  onClose: () => void;
};

/** Who reacted to a message, and with what. */
export function ReactionsSheet({ groups, nameOf, me, onTakeBack, onClose }: Props) {
  // Keeps the order of the groups and, within them, of the people: 👍 by ada and noor, then 😂 by
  // sam, gives ada, noor, sam. The user id alone is the key of a row, so a person may stand in one
  // group only.
  const rows = groups.flatMap(({ emoji, userIds }) => userIds.map((userId) => ({ emoji, userId })));
  return (
    <OverScreen label={TITLE} fades={false} onClose={onClose}>
      <Sheet title={TITLE} onClose={onClose}>
        <ScrollView>
          {rows.map(({ emoji, userId }) =>
            userId === me ? (
              <OwnRow key={userId} emoji={emoji} onPress={() => onTakeBack(emoji)} />
            ) : (
              <Row key={userId} emoji={emoji} name={nameOf(userId)} />
            ),
          )}
        </ScrollView>
      </Sheet>
    </OverScreen>
  );
}

/**
 * The row counts as one element for a screen reader, which reads the label instead of the emoji
 * and the name apart.
 */
function Row({ emoji, name }: { emoji: string; name: string }) {
  return (
    <View accessible role="group" accessibilityLabel={`${name} reacted ${emoji}`} style={styles.row}>
      <AnimatedEmoji emoji={emoji} size={24} />
      <DText s="row.title" numberOfLines={1} style={styles.words}>
        {name}
      </DText>
    </View>
  );
}

/**
 * The label carries the hint as well, since it replaces the two lines of text for a screen reader.
 */
function OwnRow({ emoji, onPress }: { emoji: string; onPress: () => void }) {
  const palette = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={`You reacted ${emoji}. Tap to remove`}
      onPress={onPress}
      style={styles.row}
    >
      <AnimatedEmoji emoji={emoji} size={24} />
      <View style={styles.words}>
        <DText s="row.title">You</DText>
        <DText s="meta" color={palette.muted}>
          Tap to remove
        </DText>
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.g12, minHeight: 44, paddingVertical: space.g6 },
  words: { flex: 1, minWidth: 0, gap: space.g2 },
});
