/*
 * Shows the moments of the last day as a strip on the home tab. `homeBoard` sorts what
 * `useMoments` has read into the user's own and those of others, `tilesOf` turns that into tile
 * props, and `Tile` adds cover and age. Waiting, a failed read and an empty board each have their
 * own view, held to at least the height of a tile. Below the strip or the empty view, a line tells
 * how the user's own sending goes.
 */
import { StyleSheet, View } from 'react-native';
import { formatAge } from '@/backend/models/time';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useLightTime } from '@/presence/beacon/useLightTime';
import type { Dev2Tone } from '@/design/tokens/dev2People';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { HomeSection } from '@/presence/home/kit/HomeSection';
import { MomentsEmpty } from '@/presence/home/kit/MomentsEmpty';
import { MOMENT_TILE, MomentTile } from '@/presence/home/kit/MomentTile';
import { opens } from '@/presence/home/kit/opens';
import type { Room } from '@/rooms/room';
import { isCouple } from '@/rooms/roomKinds';
import { DashedRow } from '@/ui/dev2/cards';
import { Stripes } from '@/ui/dev2/Stripes';
import { SideStrip } from '@/ui/parts/SideStrip';
import { homeBoard, type MomentBoard, openingMoment } from './board/board';
import { useMomentCover } from './board/momentCover';
import { type Moments, useMoments } from './board/moments';
import { StuckLine } from './board/StuckLine';
import { groundColors, groundImage } from './momentLook';
import { useMomentOutbox } from './outbox/MomentOutboxContext';
import { bubbleState } from './outbox/outboxRules';
import type { Spark } from './spark';

type Props = {
  /** Whose members' moments show. Without one, those of everybody in the user's rooms. */
  circle: Room | null;
  /** What stands there while there are none. */
  empty: { title: string; sub: string };
};

/** The moments on the home tab. It is as high before they are read, and without any: what is below stays in its place. */
export function HomeMoments({ circle, empty }: Props) {
  const { data, error } = useMoments('moments.home');
  // A couple's room shows no moments here. The hook above still has to run first, as React needs
  // the same hooks on every render.
  if (circle && isCouple(circle)) return null;
  // The error counts only while there is no data: once something has been read, a later failure
  // leaves it on screen.
  if (!data) return <HomeSection title="Moments">{error === null ? <Awaited /> : <Unread />}</HomeSection>;
  const { moments, people, seen, byRoom } = data;
  // A circle that isn't in `byRoom` counts as having nobody, and doesn't fall back to everybody.
  const inRoom = circle ? (byRoom.get(circle.id) ?? []) : people;
  const board = homeBoard(circle ?? { kind: 'direct' }, moments, people, inRoom, seen);
  const tiles = board ? tilesOf(board, data) : [];
  // True without a board, but also when a board names moments that can't be found in the list.
  if (tiles.length === 0) {
    return (
      <HomeSection title="Moments">
        <View style={styles.room}>
          <MomentsEmpty {...empty} onShare={opens('/spark/new')} />
        </View>
        <OutboxLine />
      </HomeSection>
    );
  }
  return (
    <HomeSection title="Moments" link={{ label: 'See all', onPress: opens('/signals') }}>
      <SideStrip
        margin={space.gutter}
        accessibilityLabel="Moments from the last 24 hours"
        contentContainerStyle={styles.strip}
      >
        {tiles.map((tile) => (
          <Tile key={tile.moment.id} {...tile} />
        ))}
        <MomentTile share onPress={opens('/spark/new')} />
      </SideStrip>
      <OutboxLine />
    </HomeSection>
  );
}

/**
 * Placeholders in the size of real tiles, hidden from screen readers. They may shrink, so that
 * three fit on a narrow screen.
 */
const Awaited = () => (
  <View aria-hidden style={[styles.room, styles.tiles]}>
    {[0, 1, 2].map((tile) => (
      <Stripes key={tile} style={[MOMENT_TILE, styles.tile]} />
    ))}
  </View>
);

/**
 * Read out at once by a screen reader, as it takes the place of the whole strip.
 */
function Unread() {
  const { warning } = useDev2();
  return (
    <View style={styles.room}>
      <DashedRow style={styles.card}>
        <DText s="body.sm" color={warning} aria-live="assertive" style={styles.words}>
          We couldn't load moments. Try again.
        </DText>
      </DashedRow>
    </View>
  );
}

type TileProps = { moment: Spark; name: string; letter: string; tone: Dev2Tone; seen: boolean };

/** The user's newest, then what a tap on each of the others opens. */
function tilesOf({ mine, others }: MomentBoard, { moments, people }: Moments): TileProps[] {
  // Without an id nothing matches, so a user with no moments simply gets no tile of their own.
  const find = (id: string | undefined) => moments.find((moment) => moment.id === id);
  const own = find(mine.at(-1)?.id);
  // The user's tile is titled "You", but its letter comes from their real name. The defaults serve
  // when the user isn't among the people.
  const { name: letter = 'You', tone = 'you' } = people.find(({ isSelf }) => isSelf) ?? {};
  // An author whose opening moment isn't in the list is left out instead of getting an empty tile.
  const theirs = others.flatMap((author): TileProps[] => {
    const moment = find(openingMoment(author));
    return moment ? [{ moment, name: author.name, letter: author.name, tone: author.tone, seen: author.allSeen }] : [];
  });
  // The user's own moment always counts as seen. With one of their own and two other authors there
  // are three tiles, theirs first; without one there are two.
  return own ? [{ moment: own, name: 'You', letter, tone, seen: true }, ...theirs] : theirs;
}

function Tile({ moment, name, letter, tone, seen }: TileProps) {
  const cover = useMomentCover(moment);
  const now = useLightTime();
  const { id, kind, body, font, ground, createdAt, mediaPath } = moment;
  // Only a text moment passes its body on. Only a photo gets a cache key, made from its media path
  // and not from the cover's address.
  return (
    <MomentTile
      name={name}
      letter={letter}
      tone={tone}
      text={kind === 'text' ? body : null}
      font={font}
      ground={groundColors(ground)?.[1]}
      groundImage={groundImage(ground)}
      ago={formatAge(createdAt, now)}
      unseen={!seen}
      uri={cover}
      cacheKey={kind === 'photo' ? `moments/${mediaPath}` : undefined}
      onPress={opens(`/spark/${id}`)}
    />
  );
}

/** How the user's own moments get on that are on their way. */
function OutboxLine() {
  const { muted } = useDev2();
  const { items, live } = useMomentOutbox();
  const summary = bubbleState(items, live);
  // A stuck moment goes first, since the user has to act on it. Whatever is neither stuck nor none
  // counts as sending.
  if (summary.kind === 'stuck') return <StuckLine item={summary.item} />;
  if (summary.kind === 'none') return null;
  return (
    <DText s="small" color={muted} aria-live="polite">
      Your moment is sending…
    </DText>
  );
}

const styles = StyleSheet.create({
  room: { minHeight: MOMENT_TILE.height },
  card: { flexGrow: 1 },
  words: { flex: 1, textAlign: 'center' },
  tiles: { flexDirection: 'row', gap: space.g6 },
  tile: { flexShrink: 1 },
  strip: { gap: space.g6 }, // on most phones the place for one more peeks in
});
