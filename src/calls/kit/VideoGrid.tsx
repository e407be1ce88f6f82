/*
 * Lays out the people of a call. `arrange` splits the seats into rows of pictures and a rest
 * without one. The pictures fill the grid by percentages, and the rest becomes a strip of small
 * chips over them, or large avatars in the middle when there are no pictures at all. The speaking
 * light is drawn for a seat that has a colour, around the tile or around the avatar.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { StreamView } from '@/platform/sound/StreamView';
import { Hex } from '@/ui/classic/Hex';
import { SpeakingHex, SpeakingRing } from './SpeakingRing';
import { type VideoSeat, arrange } from './seats';

type Props = {
  seats: readonly VideoSeat[];
  /** Where those without a picture stand while others have one, from the top of the grid. */
  top: number;
  /** How much of the lower end is covered. The names of the lowest row stand above that, or not at all. */
  covered?: number;
};

/** The people of a call: pictures in rows, and everybody else as an avatar. */
export function VideoGrid({ seats, top, covered = 0 }: Props) {
  const { rows, rest } = arrange(seats);
  // Gives the distance of a name from the lower end of its tile, or null to hide it. With three
  // rows and 100 covered, the first two rows get space[4] and the last gets null. A single row
  // gets 100 + space[4], which lifts its names above the cover.
  const nameAt = (row: number): number | null => {
    if (row < rows.length - 1 || covered === 0) return space[4];
    return row === 0 ? covered + space[4] : null; // a row of several lies behind what covers it
  };
  // React keeps a keyed child just among the same siblings, so a view for each row would mount a
  // stream anew when its seat moves to another row. With rows of two and one, the third seat gets
  // top 50%, left 0%, height 50% and width 100%. The hairline padding is 0 in the first row and
  // column, so lines appear between tiles and not along the upper and left edges.
  return (
    <View style={styles.grid}>
      {/* All in one box: nobody's picture begins anew when another one comes and the rows change. */}
      {rows.flatMap((row, down) =>
        row.map((seat, across) => (
          <View
            key={seat.key}
            style={[
              styles.place,
              {
                top: `${(100 * down) / rows.length}%`,
                left: `${(100 * across) / row.length}%`,
                height: `${100 / rows.length}%`,
                width: `${100 / row.length}%`,
                paddingTop: down && control.hairline,
                paddingLeft: across && control.hairline,
              },
            ]}
          >
            <Tile seat={seat} nameAt={nameAt(down)} />
          </View>
        )),
      )}
      {rest.length > 0 && (
        <View style={rows.length > 0 ? [styles.strip, { top }] : styles.middle}>
          {rest.map((seat) =>
            rows.length > 0 ? <Chip key={seat.key} seat={seat} /> : <Seat key={seat.key} seat={seat} />,
          )}
        </View>
      )}
    </View>
  );
}

type TileProps = {
  seat: VideoSeat;
  /** How far its name stands from the lower end, if it shows. */
  nameAt: number | null;
};

/**
 * The order of the children is their order in depth: picture, name, then light. Without a stream
 * the sunken background stays visible. The light has radius 0 because the tiles have square
 * corners.
 */
function Tile({ seat, nameAt }: TileProps) {
  const { stream, mirror, label, colour, speaking } = seat;
  const { c } = useTheme();
  return (
    <View style={[styles.tile, { backgroundColor: c['bg.sunken'] }]}>
      {stream && <StreamView stream={stream} mirror={mirror} style={StyleSheet.absoluteFill} />}
      {nameAt !== null && (
        <View style={[styles.tag, { bottom: nameAt, backgroundColor: c.scrim }]}>
          <Text variant="micro" color={c['ink.on']} numberOfLines={1}>
            {label}
          </Text>
        </View>
      )}
      {colour && <SpeakingRing on={speaking} colour={colour} radius={0} />}
    </View>
  );
}

/**
 * Shows `absent` where a tile shows `label`. The avatar's light reaches beyond its 28 points, so
 * the chip must not clip its overflow.
 */
function Chip({ seat }: { seat: VideoSeat }) {
  const { c } = useTheme();
  return (
    <View style={[styles.chip, { backgroundColor: c.scrim }]}>
      <Avatar seat={seat} size={28} />
      <Text variant="micro" color={c['ink.on']} numberOfLines={1} style={styles.chipText}>
        {seat.absent}
      </Text>
    </View>
  );
}

function Seat({ seat }: { seat: VideoSeat }) {
  return (
    <View style={styles.seat}>
      <Avatar seat={seat} size={72} />
      <Text variant="micro" color={useTheme().c['ink.on']} style={styles.absent}>
        {seat.absent}
      </Text>
    </View>
  );
}

/**
 * A seat without a colour gets the bare hexagon. With one, the light is positioned absolutely
 * around it, so going on and off doesn't move the text beside it.
 */
function Avatar({ seat, size }: { seat: VideoSeat; size: number }) {
  const { letter, tone, colour, speaking } = seat;
  const avatar = <Hex letter={letter} tone={tone} size={size} />;
  if (!colour) return avatar;
  return (
    <SpeakingHex on={speaking} colour={colour} size={size}>
      {avatar}
    </SpeakingHex>
  );
}

/**
 * `box-none` on the strip and the middle lets presses between the avatars through to what lies
 * behind. `flexShrink` lets a long text in a chip be cut to one line instead of pushing past the
 * chip's full width.
 */
const styles = StyleSheet.create({
  grid: { flex: 1 },
  place: { position: 'absolute' },
  tile: { flex: 1, overflow: 'hidden' },
  tag: {
    position: 'absolute',
    left: space[4],
    maxWidth: '90%',
    minHeight: 25,
    justifyContent: 'center',
    paddingHorizontal: space[5],
    borderRadius: 5,
  },
  strip: {
    position: 'absolute',
    left: space.gutter,
    right: space.gutter,
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: space[4],
    pointerEvents: 'box-none',
  },
  chip: {
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    paddingRight: space[5],
    borderRadius: radius.full,
  },
  chipText: { flexShrink: 1 },
  middle: {
    ...StyleSheet.absoluteFill,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'center',
    gap: space[11],
    paddingHorizontal: space.gutter,
    pointerEvents: 'box-none',
  },
  seat: { width: 120, alignItems: 'center', gap: space[4] },
  absent: { textAlign: 'center' },
});
