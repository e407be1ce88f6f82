/*
 * Lays a bar over the top of the moment viewer, with the author and the buttons in one row and one
 * progress segment for each moment. It keeps no state: position, progress and the current time
 * come in as props, so the bar moves only when its parent renders it again. Author turns the
 * person into a label and a link to their page, while Segments turns index and progress into
 * widths. The two callbacks go straight to the buttons.
 */
import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { calledHere } from '@/rooms/lineSender';
import type { RoomPerson } from '@/rooms/room';
import { ActionChip } from '@/ui/classic/ActionChip';
import { IconButton } from '@/ui/classic/IconButton';
import { PersonHex } from '@/ui/classic/PersonHex';
import { IconClose } from '@/ui/dev2/icons';
import { ageLabel, leftLabel } from '../board/board';
import type { Spark } from '../spark';
import { useBarGround } from './useBarGround';

type Props = {
  moment: Spark;
  author: RoomPerson | null;
  index: number;
  count: number;
  /** How far the moment itself has come, from 0 to 1. */
  progress: number;
  /**
   * Age and time left are both counted from this one instant, so the two labels agree with each
   * other.
   */
  now: number;
  onReport: () => void;
  onClose: () => void;
};

/** Says whose moment it is, and how far one has come among theirs. */
export function TopBar({ moment, author, index, count, progress, now, onReport, onClose }: Props) {
  const { top } = useSafeAreaInsets();
  // An unknown author gets no Report button, just as the user's own moment gets none.
  const isTheirs = author !== null && !author.isSelf;
  return (
    <View style={[styles.bar, { paddingTop: top + space[4] }, useBarGround(moment)]}>
      <View style={styles.row}>
        <Author moment={moment} author={author} now={now} />
        {isTheirs && (
          <ActionChip label="Report" tone="danger" accessibilityLabel="Report this moment" onPress={onReport} />
        )}
        <IconButton variant="plain" icon={IconClose} accessibilityLabel="Close" onPress={onClose} />
      </View>
      <Segments index={index} count={count} progress={progress} />
    </View>
  );
}

function Author({ moment, author, now }: Pick<Props, 'moment' | 'author' | 'now'>) {
  const { c } = useTheme();
  const label = calledHere(author);
  // The same test decides role, label and press together: somebody else is a button that reads
  // "Open" and the name, while the user or an unknown author is a plain header.
  const canOpen = author !== null && !author.isSelf;
  // The check for null lets the types narrow before memberId is read. The press is disabled in
  // that case anyway.
  const open = () =>
    author &&
    router.navigate({ pathname: '/person/[id]', params: { id: author.memberId, room: moment.constellationId } });
  return (
    <PressScale
      accessibilityRole={canOpen ? 'button' : 'header'}
      accessibilityLabel={canOpen ? `Open ${label}` : label}
      disabled={!canOpen}
      onPress={open}
      style={styles.author}
    >
      <PersonHex userId={author?.userId} letter={author?.name ?? 'S'} size={32} tone={author?.tone ?? 'ink'} />
      <View style={styles.words}>
        <Text variant="label" color={c['ink.on']} numberOfLines={1} accessibilityRole={canOpen ? 'header' : undefined}>
          {label}
        </Text>
        <Text variant="micro" tabular color={c['ink.on']} numberOfLines={1}>
          {`${ageLabel(moment.createdAt, now)} · ${leftLabel(moment.expiresAt, now)}`}
        </Text>
      </View>
    </PressScale>
  );
}

/**
 * Segments before the current one are full, later ones empty, and the current one follows
 * progress. With index 1, count 3 and progress 0.4 the widths are 100%, 40% and 0%, and a screen
 * reader hears "Moment 2 of 3" as one image.
 */
function Segments({ index, count, progress }: Pick<Props, 'index' | 'count' | 'progress'>) {
  const { c } = useTheme();
  return (
    <View accessible role="img" aria-label={`Moment ${index + 1} of ${count}`} style={styles.segments}>
      {Array.from({ length: count }, (_, at) => (
        <View key={at} style={[styles.segment, { backgroundColor: alpha(c['ink.on'], 0.35) }]}>
          <View
            style={[
              styles.done,
              {
                width: `${Math.round((at < index ? 1 : at > index ? 0 : progress) * 100)}%`,
                backgroundColor: c['ink.on'],
              },
            ]}
          />
        </View>
      ))}
    </View>
  );
}

/**
 * The bar is absolute, so the moment keeps the full screen beneath it. In author and words, flex
 * with minWidth 0 lets a long name shrink to one cut line instead of pushing the buttons out of
 * the row.
 */
const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    zIndex: 1,
    top: 0,
    left: 0,
    right: 0,
    flexDirection: 'column-reverse', // the author is read first
    gap: space[4],
    paddingHorizontal: space[9],
    paddingBottom: space[4],
  },
  segments: { flexDirection: 'row', gap: space[2] },
  segment: { flex: 1, height: 3, borderRadius: radius.full, overflow: 'hidden' },
  done: { height: '100%' },
  row: { flexDirection: 'row', alignItems: 'center', gap: space[4] },
  author: {
    flex: 1,
    minWidth: 0,
    minHeight: control.touchMin,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[4],
  },
  words: { flex: 1, minWidth: 0 },
});
