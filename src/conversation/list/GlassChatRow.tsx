/*
 * Draws one chat as a pressable row, by turning plain props into the look, icon, marks and spoken
 * label that the shared `Row` takes. Two things steer it: `dashed` swaps the glass, the picture
 * and the feeling for fainter colours and a neutral hexagon, and an unread count above zero
 * strengthens the last words and brings the badge. It keeps no state of its own, and `last` and
 * `time` are shown just as they are handed in.
 */
import { StyleSheet, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { GlassBackdrop } from '@/design/glass/GlassBackdrop';
import { Hex, RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { DText } from '@/design/type/DText';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { IconTimer } from '@/ui/classic/icons';
import { Badge } from '@/ui/dev2/Badge';
import { FeelingChip } from '@/ui/dev2/FeelingChip';
import { Row } from '@/ui/parts/Row';

type Props = {
  name: string;
  /**
   * Has no effect on a dashed row, whose hexagon is neutral.
   */
  tone: ToneKey;
  uri?: string | null;
  /**
   * Seen as a chip on rows that aren't dashed. The spoken label leaves it out.
   */
  feeling?: string;
  /** What was said last. */
  last: string;
  time: string;
  unread?: number;
  /** It is no chat yet. */
  dashed?: boolean;
  /** Its messages go after a while. */
  disappearing?: boolean;
  onPress: () => void;
};

/** A chat among others. */
export function GlassChatRow({ name, tone, uri, feeling, last, time, onPress, ...marks }: Props) {
  const { unread = 0, dashed = false, disappearing = false } = marks;
  const p = useDev2();
  const isLarge = useRoomyLine() > 1; // a long time stands below the words then, with nothing to line up with
  const hasNew = unread > 0;
  const [title, detail] = dashed ? [p.muted, p.faint] : [p.text, p.muted];
  // `filter(Boolean)` drops the marks that don't apply and empty strings too, so a row without a
  // time gets no trailing comma. Noor with 3 unread, "See you" and "9:41" is read as "Noor, 3
  // unread, See you, 9:41".
  const spoken = [disappearing && 'disappearing messages on', hasNew && `${unread} unread`, last, time].filter(Boolean);
  const look = {
    box: [styles.row, dashed && [styles.dashed, { borderColor: p.hair.dash }]],
    title: [dev2Text('row.title', { weight: dashed ? '400' : '500' }), { color: title }],
    detail: [dev2Text('last', { weight: hasNew ? '500' : '400' }), styles.last, { color: hasNew ? p.text : detail }],
    oneLine: true,
    detailLines: 1,
    room: 70, // beside a time of day
  };
  // Without a badge, an empty view 20 high keeps its room under the time. Dashed rows and enlarged
  // text go without it.
  return (
    <Row
      look={look}
      icon={
        dashed ? (
          <Hex size={44} height={50} letterSize={17} tone="neutral" letter={name} />
        ) : (
          <>
            <GlassBackdrop radius={radius.lg} />
            <RingedHex size={44} height={50} letterSize={17} tone={tone} letter={name} uri={uri} />
          </>
        )
      }
      title={name}
      mark={
        <>
          {disappearing && <IconTimer size={13} color={p.faint} />}
          {feeling && !dashed && <FeelingChip word={feeling} />}
        </>
      }
      detail={last}
      end={
        <View style={styles.end}>
          <DText s="small" color={hasNew ? p.accent.text : p.faint} maxFontSizeMultiplier={1.2} style={styles.time}>
            {time}
          </DText>
          {hasNew ? <Badge count={unread} large /> : !dashed && !isLarge && <View style={styles.noBadge} />}
        </View>
      }
      label={[name, ...spoken].join(', ')}
      onPress={onPress}
    />
  );
}

/**
 * `overflow` clips the glass to the rounded corners, and `tabular-nums` gives digits one width, so
 * that times line up from row to row.
 */
const styles = StyleSheet.create({
  row: { gap: space.g12, minHeight: 82, padding: space.cardPad, borderRadius: radius.lg, overflow: 'hidden' },
  dashed: { borderWidth: 1, borderStyle: 'dashed' },
  last: { marginTop: space.g4 },
  end: { alignItems: 'center', gap: space.g6 },
  time: { fontVariant: ['tabular-nums'] },
  noBadge: { height: 20 },
});
