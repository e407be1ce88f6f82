/*
 * Gathers what a list entry shows into the look and slots of `PlainRow`. Whether anything is
 * unread drives much of it: the ink and weight of the detail, its number of lines and the colour
 * of a card's frame. The row is also given a single spoken label, built from the same values, so a
 * new visible part needs its place in `spoken` too.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, icon, radius, space } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import { Text } from '@/design/type/Text';
import { HexStack } from '@/ui/classic/HexStack';
import { IconTimer } from '@/ui/classic/icons';
import { PersonHex } from '@/ui/classic/PersonHex';
import { ChevronRight } from '@/ui/classic/signs';
import { Row as PlainRow } from '@/ui/parts/Row';
import { unreadLabel } from '@/ui/unreadLabels';
import { CountBadge } from '@/conversation/base/CountBadge';

type Props = {
  /** Stand in place of the one face. */
  people?: ComponentProps<typeof HexStack>['people'];
  /**
   * Used with `letter` and `tone` only when `people` isn't given; an empty `people` array still
   * counts as given.
   */
  userId?: string;
  /** In place of the title's first one. */
  letter?: string;
  tone?: ToneKey;
  title: string;
  detail?: string;
  /** There is no italic face, so this changes nothing. */
  italicDetail?: boolean;
  when?: string;
  unread?: number;
  /** The detail stands in the accent's colour. */
  accent?: boolean;
  onPress?: () => void;
  chevron?: boolean;
  /** Its messages go after a while. */
  disappearing?: boolean;
  /**
   * Gives the row a padded, bordered frame and a larger face, 40 instead of 34.
   */
  card?: boolean;
};

/** A person, a chat or a call in a list. */
export function Row({ people, userId, title, detail, when, unread = 0, onPress, card = false, ...look }: Props) {
  const { letter = title, tone, accent, chevron, disappearing } = look;
  const { c } = useTheme();
  const size = card ? 40 : 34;
  const isNew = unread > 0;
  // The accent wins over unread: with both, the detail is in gold, and 3 unread messages show only
  // in its weight. Without the accent they make it primary, and otherwise it is muted.
  const ink = accent ? 'gold.text' : isNew ? 'text.primary' : 'text.muted';
  const frame = { backgroundColor: c['bg.raised'], borderColor: c[isNew ? 'gold.wash.rule' : 'rule'] };
  // Parts that are false, undefined or empty are filtered out before joining, so a row with only
  // the title "Noor" reads "Noor", without stray commas.
  const spoken = [title, disappearing && 'disappearing messages on', detail, when, isNew && unreadLabel(unread)];
  return (
    <PlainRow
      look={{
        box: [styles.row, card && [styles.card, frame]],
        title: [classicText('title.bar'), { color: c['text.primary'] }],
        detail: [classicText('meta', { weight: isNew ? '600' : undefined }), styles.detail, { color: c[ink] }],
        detailLines: isNew ? 1 : 3,
        press: PressScale,
      }}
      icon={
        people ? (
          <HexStack people={people} size={size} />
        ) : (
          <PersonHex userId={userId} letter={letter} tone={tone} size={size} />
        )
      }
      title={title}
      mark={disappearing && <IconTimer size={icon.xs} color={c['text.faint']} />}
      detail={detail}
      end={
        <View style={styles.end}>
          {when && (
            <Text variant="micro" tabular color={c['text.faint']}>
              {when}
            </Text>
          )}
          <CountBadge count={unread} />
          {chevron && <ChevronRight size={15} color={c['text.fainter']} />}
        </View>
      }
      whole
      label={spoken.filter(Boolean).join(', ')}
      onPress={onPress}
    />
  );
}

/**
 * `flexShrink: 0` on `end` keeps the time and the badge whole when a long title needs the room.
 */
const styles = StyleSheet.create({
  row: { gap: space[6], paddingVertical: space[7] },
  card: { paddingHorizontal: space[7], borderWidth: control.hairline, borderRadius: radius.lg },
  detail: { marginTop: 3 },
  end: { flexShrink: 0, alignItems: 'flex-end', gap: 5 },
});
