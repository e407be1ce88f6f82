/*
 * Draws an Ayo board from either side, with its seeds, counts and stores, and takes presses on the
 * open pits. Pits and stores become one list of 14 places, which `useReplay` turns into the board
 * at this moment of the move. Seeds and counts are drawn from that, while the open pits are worked
 * out from the props. `ayoLayout` gives the hollows, and stones, pulses and gains are laid over
 * them by the same places. A press only reports its pit: the board changes when new props come.
 */
import { memo } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { counted } from '@/counted';
import { Press } from '@/design/motion/Press';
import { rgba } from '@/design/tokens/dev2Shades';
import { DEV2_AYO, DEV2_GM_DARK } from '@/design/tokens/gameColours';
import { GText } from '@/games/kit/look/GText';
import { AYO_BOARD, AYO_SEEDS, SEED_SPRITE_SCALE } from '@/games/kit/pieces/ayoPictures';
import { pitSpots, type SeedSpot, storeSpots } from '@/games/kit/pieces/seedSpots';
import { useSpokenMove } from '@/games/kit/board/useSpokenMove';
import { useArrowKeys } from '@/platform/keys/arrowKeys';
import { ownsPit } from './ayo';
import { ayoLayout, type Hollow, hollowAt, nearSeat, type Point } from './ayoLayout';
import { FlyingStone, GainLabel, PitPulse } from './ayoMotion';
import { useReplay } from './useReplay';

type Props = {
  /** The seeds of the twelve pits. */
  pits: readonly number[];
  /** By seat. */
  stores: readonly number[];
  /** Of the board in its picture, in dp. */
  width?: number;
  /** The room for the whole picture. */
  fitWidth?: number;
  /** The board is drawn from this seat's side; 0 for those who watch. */
  mySeat?: 0 | 1 | 2;
  /** The pit that was sown last. */
  lastPit?: number | null;
  /** The lit pits, which alone can be pressed. Without them, all of the near seat. */
  highlight?: readonly number[];
  /**
   * Stops presses and hides the marks of the lit pits; the mark of the sown pit stays.
   */
  disabled?: boolean;
  onPitPress?: (pit: number) => void;
  nameOf?: (seat: number) => string;
  /** Whether the latest move was made so long ago that its stones are no longer shown. */
  isOld?: () => boolean;
};

const never = () => false;

/** The carved board with its seeds. Each move is seen as it was made, stone by stone. */
export function AyoBoard3D(props: Props) {
  const { pits, stores, width = 230, fitWidth, mySeat = 0, lastPit = null, highlight, disabled = false } = props;
  const { onPitPress, nameOf, isOld = never } = props;
  // Places 0 to 11 are the pits, 12 and 13 the stores of seats 1 and 2, hence `11 + seat` below. A
  // missing number counts as 0.
  const target = Array.from({ length: 14 }, (_, place) => (place < 12 ? pits[place] : stores[place - 12]) ?? 0);
  const { moment, key, pulse, gains } = useReplay(target, lastPit, isOld);
  const keys = useArrowKeys({ grid: true });
  const layout = ayoLayout(mySeat, width, fitWidth);
  const near = nearSeat(mySeat);
  // Names a seat for the spoken labels. Those who watch have seat 0, so neither side is called
  // Your for them; without `nameOf` the sides are Near and Far.
  const ownerOf = (seat: number) => {
    if (seat === mySeat) return 'Your';
    return nameOf ? `${nameOf(seat)}'s` : seat === near ? 'Near' : 'Far';
  };
  useSpokenMove([...target, lastPit ?? -1], () => {
    // Only another seat's move is spoken: with no last pit, or one of the user's own, this gives
    // null. For a user in seat 1, pit 8 is the other side's, and 8 % 6 + 1 makes it pit 3.
    const seat = lastPit === null ? mySeat : ownsPit(1, lastPit) ? 1 : 2;
    return seat === mySeat ? null : `${nameOf?.(seat) ?? ownerOf(seat)}: pit ${((lastPit ?? 0) % 6) + 1}`;
  });
  // A given `highlight` is taken as it is, without asking whose the pits are. Otherwise the pits
  // of the near side that have seeds are open.
  const open = highlight ?? target.flatMap((seeds, pit) => (pit < 12 && ownsPit(near, pit) && seeds > 0 ? [pit] : []));
  // Drawn below under the replay's `key`: when that changes, React mounts a new stone, which
  // doesn't carry on from where the last one was.
  const stone = moment.stone;
  const inAir = layout.storeSeed * SEED_SPRITE_SCALE * 1.1;
  return (
    <View
      {...keys}
      role="group"
      accessibilityLabel="Ayo board"
      style={[styles.board, { width: layout.width, height: layout.height }]}
    >
      <Image aria-hidden source={AYO_BOARD} fadeDuration={0} style={{ width: layout.width, height: layout.height }} />
      {[1, 2].map((seat) => (
        <Store
          key={seat}
          place={11 + seat}
          seeds={moment.board[11 + seat] ?? 0}
          hollow={hollowAt(layout, 11 + seat)}
          seedSize={layout.storeSeed}
          name={seat === mySeat ? 'You' : (nameOf?.(seat) ?? '')}
          owner={ownerOf(seat)}
        />
      ))}
      {pulse && <PitPulse key={`pulse ${pulse.key}`} at={hollowAt(layout, pulse.pit)} />}
      {layout.pits.map(({ hollow, count }, pit) => {
        const seeds = moment.board[pit] ?? 0;
        // Looks at the seeds shown at this moment too: a pit that is open by the props can't be
        // pressed while the replay shows it empty.
        const takes = !disabled && !!onPitPress && seeds > 0 && open.includes(pit);
        return (
          <Pit
            key={pit}
            pit={pit}
            seeds={seeds}
            hollow={hollow}
            seedSize={layout.seedIn(hollow)}
            count={count}
            countSize={layout.countSize}
            mine={ownsPit(mySeat, pit) && mySeat > 0}
            owner={ownerOf(ownsPit(1, pit) ? 1 : 2)}
            mark={pit === moment.lit ? 'sown' : !disabled && highlight?.includes(pit) ? 'open' : null}
            onPress={takes ? onPitPress : undefined}
          />
        );
      })}
      {stone && (
        <FlyingStone
          key={`stone ${key}`}
          from={hollowAt(layout, stone.from)}
          to={hollowAt(layout, stone.to)}
          size={inAir}
          variant={stone.variant}
        />
      )}
      {gains.map((gain) => (
        <GainLabel key={`gain ${gain.key}`} at={hollowAt(layout, gain.place)} seeds={gain.seeds} big={gain.isTotal} />
      ))}
    </View>
  );
}

type PitProps = {
  /**
   * From 0 to 11 across both sides. The spoken number runs from 1 to 6 on each side, so 7 is
   * spoken as pit 2.
   */
  pit: number;
  seeds: number;
  hollow: Hollow;
  seedSize: number;
  count: Point;
  countSize: number;
  mine: boolean;
  owner: string;
  /**
   * The pit that the replay lights is `sown`, even when it is also open.
   */
  mark: 'sown' | 'open' | null;
  /** Absent where the user can't sow. */
  onPress?: (pit: number) => void;
};

/**
 * The count stays outside the button and hidden from screen readers, as the button's label already
 * says the number.
 */
function Pit({ pit, seeds, hollow, seedSize, count, countSize, mine, owner, mark, onPress }: PitProps) {
  const { x, y, rx, ry } = hollow;
  return (
    <>
      <Press
        onPress={onPress && (() => onPress(pit))}
        disabled={!onPress}
        hitSlop={4}
        accessibilityRole="button"
        accessibilityLabel={`${owner} pit ${(pit % 6) + 1}, ${counted(seeds, 'seed')}`}
        style={[styles.hollow, { left: x - rx, top: y - ry, width: 2 * rx, height: 2 * ry }]}
      >
        {mark && <View style={[styles.mark, mark === 'sown' ? styles.sown : styles.open]} />}
        <Seeds spots={pitSpots(pit, seeds)} rx={rx} ry={ry} size={seedSize} />
      </Press>
      <View aria-hidden style={[styles.count, { left: count.x - 20, top: count.y - 0.75 * countSize }]}>
        <GText
          size={countSize}
          weight="700"
          tabular
          maxFontSizeMultiplier={1.3}
          color={mine ? DEV2_GM_DARK.youHexInk : DEV2_AYO.storeInk}
        >
          {seeds}
        </GText>
      </View>
    </>
  );
}

type StoreProps = {
  place: number;
  seeds: number;
  hollow: Hollow;
  seedSize: number;
  /** Shown; empty for nobody's. */
  name: string;
  owner: string;
};

/**
 * One image to a screen reader: its label has the owner and the number, and the texts inside are
 * hidden.
 */
function Store({ place, seeds, hollow: { x, y, rx, ry }, seedSize, name, owner }: StoreProps) {
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={`${owner} store, ${counted(seeds, 'seed')}`}
      style={[styles.hollow, { left: x - rx, top: y - ry, width: 2 * rx, height: 2 * ry }]}
    >
      <Seeds spots={storeSpots(place, seeds)} rx={rx} ry={ry} size={seedSize} />
      <View aria-hidden style={styles.label}>
        {name !== '' && (
          <GText size={11} numberOfLines={1} maxFontSizeMultiplier={1.3} color={DEV2_AYO.storeInk} style={styles.name}>
            {name}
          </GText>
        )}
        <GText size={14} weight="700" tabular maxFontSizeMultiplier={1.3} color={DEV2_AYO.storeInk}>
          {seeds}
        </GText>
      </View>
    </View>
  );
}

type SeedsProps = { spots: readonly SeedSpot[]; rx: number; ry: number; size: number };

/**
 * Spots are measured from the middle of the hollow, in parts of the radius less half a seed. With
 * rx 20 and size 8, an x of 1 puts the seed's middle at 20 + 16 = 36, so the seed just touches the
 * rim at 40.
 */
function Seeds({ spots, rx, ry, size }: SeedsProps) {
  const side = size * SEED_SPRITE_SCALE;
  return spots.map(({ x, y, variant }, index) => (
    <Seed
      key={index}
      variant={variant}
      side={side}
      left={rx + x * (rx - size / 2) - side / 2}
      top={ry + y * (ry - size / 2) - side / 2}
    />
  ));
}

/**
 * Plain numbers only: `memo` compares them one by one, and an object made anew for each draw would
 * have every seed drawn again.
 */
type SeedProps = { variant: number; side: number; left: number; top: number };

/** One that lies where it lay is not drawn again when another falls beside it. */
const Seed = memo(function Seed({ variant, side, left, top }: SeedProps) {
  return (
    <Image
      aria-hidden
      source={AYO_SEEDS[variant]}
      fadeDuration={0}
      style={[styles.seed, { width: side, height: side, left, top }]}
    />
  );
});

const warm = (a: number) => rgba(DEV2_AYO.warm, a);

/**
 * Marks, seeds and counts let touches through, so they never keep a press from the hollow.
 */
const styles = StyleSheet.create({
  board: { alignSelf: 'center' },
  hollow: { position: 'absolute', alignItems: 'center', justifyContent: 'center' },
  mark: { position: 'absolute', borderRadius: 999, pointerEvents: 'none' },
  sown: { inset: -5, borderWidth: 2, borderColor: DEV2_AYO.warm, boxShadow: `0px 0px 14px ${DEV2_AYO.warm}` },
  open: { inset: -3.5, borderWidth: 1.5, borderColor: warm(0.75), boxShadow: `0px 0px 10px ${warm(0.75)}` },
  seed: { position: 'absolute', pointerEvents: 'none' },
  count: { position: 'absolute', width: 40, alignItems: 'center', pointerEvents: 'none' },
  label: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    maxWidth: '80%',
    paddingVertical: 2,
    paddingHorizontal: 10,
    borderRadius: 999,
    backgroundColor: rgba(DEV2_AYO.black, 0.55),
  },
  name: { flexShrink: 1 },
});
