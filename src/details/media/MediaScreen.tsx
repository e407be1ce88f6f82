/*
 * Lists the photos and videos, the links and the documents of one chat under three tabs, grouped
 * by time. The chat's history is read once for all tabs, and what the user may see of it is worked
 * out from its messages and visibility together. The chosen tab decides which list is cut to the
 * number of items shown so far, and scrolling raises that number. A press goes back up by message
 * id: to the opener for photos, videos and documents, or to the chat itself at that message. Links
 * open directly from their address.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { usePhoto } from '@/backend/media/usePhoto';
import { displayFileName, safeFileName } from '@/backend/models/fileNames';
import { formatBytes } from '@/backend/models/sizes';
import { clockOf } from '@/backend/models/time';
import { openLink } from '@/conversation/base/openLink';
import { NotHere } from '@/ui/routeStates';
import { CoupleRoomLock } from '@/couples/lock/CoupleRoomLock';
import { MotionList, MotionRow } from '@/design/motion';
import { useTick } from '@/design/theme/useTick';
import { space } from '@/design/tokens/dev2Scales';
import { useDownloadProgress, useFileNotice } from '@/rooms/files/receivedFiles';
import { isRealRoom } from '@/rooms/realRoom';
import { visibleMessages } from '@/rooms/thread/disappearing';
import { linkHost } from '@/rooms/thread/links';
import { roomMedia, type RoomMedia } from '@/rooms/thread/roomMedia';
import { IconLink } from '@/ui/classic/icons';
import { Page as IconPage } from '@/ui/classic/mediaIcons';
import { xs } from '../kit/chatx';
import { XSegmented } from '../kit/controls';
import { AppIcon, GlassList, GlassRow, LoadingRows } from '../kit/rows';
import { Shell } from '../kit/Shell';
import { XKicker, XLine } from '../kit/texts';
import { Thumb } from '../kit/Thumb';
import { useOpenFromHistory } from '../kit/useOpenFromHistory';
import { bySection, dayAndMonth, type Section, sinceDay, tileRadius } from './times';
import { useChatHistory } from './useChatHistory';
import { useMoreAtEnd } from './useMoreAtEnd';

/**
 * The keys are also the field names under which roomMedia returns its lists, since the screen
 * reads shared[tab]; a new tab needs a list of the same name there.
 */
const TABS = [
  { key: 'media', label: 'Media' },
  { key: 'links', label: 'Links' },
  { key: 'docs', label: 'Docs' },
] as const;
type Tab = (typeof TABS)[number]['key'];

/**
 * These end without a full stop, because the screen adds either the day from which the chat was
 * looked through or " yet", and then the stop.
 */
const NOTHING: Record<Tab, string> = {
  media: 'No photos or videos in this chat',
  links: 'No links in this chat',
  docs: 'No documents in this chat',
};

const GAP = 4;
/** Letters of a name or an address that a row has room for. */
const LONGEST = 100;

/** What a chat has shared. */
export function MediaScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  if (!isRealRoom(id)) return <NotHere title="Media" />;
  // The key mounts the list anew for another chat, so that neither the chosen tab nor the number
  // of shown items carries over.
  return (
    <CoupleRoomLock roomId={id} title="Media">
      <ChatMedia key={id} roomId={id} />
    </CoupleRoomLock>
  );
}

export function ChatMedia({ roomId }: { roomId: string }) {
  const { history, hasFailed } = useChatHistory(roomId, 'chatMedia.read');
  const shared = history && roomMedia(history.messages, history.visibility);
  const [tab, setTab] = useState<Tab>('media');
  const now = new Date(useTick());
  // The opener gets messages filtered by the same visibility as the tiles; with the plain history,
  // a message that the user deleted could still be reached from its neighbours.
  const open = useOpenFromHistory(roomId, history && visibleMessages(history.messages, history.visibility));
  const more = useMoreAtEnd(shared?.[tab].length ?? 0);
  const show = (messageId: string) =>
    router.navigate({ pathname: '/thread/[id]', params: { id: roomId, at: messageId } });
  // Cuts before it groups, so the limit counts items over all sections, and the last section shown
  // may be only partly filled.
  const sections = <Item extends { createdAt: string }>(items: readonly Item[]) =>
    bySection(items.slice(0, more.shown), now);
  // A failed reading adds its line without taking away a history that is there already. The
  // loading rows need both to be missing: no failure and nothing to show.
  return (
    <Shell title="Media, links and docs" onScroll={more.onScroll}>
      <XSegmented items={TABS} value={tab} onChange={setTab} />
      {hasFailed && <XLine error>We couldn't load this chat's media. Try again.</XLine>}
      {!hasFailed && !shared && <LoadingRows top={20} />}
      {shared && shared[tab].length === 0 && (
        <XLine>{`${NOTHING[tab]}${sinceDay(history.since, now) || ' yet'}.`}</XLine>
      )}
      {shared && tab === 'media' && <Tiles sections={sections(shared.media)} onOpen={open} />}
      {shared && tab === 'links' && <Links sections={sections(shared.links)} onShow={show} />}
      {shared && tab === 'docs' && <Docs sections={sections(shared.docs)} onOpen={open} onShow={show} />}
    </Shell>
  );
}

type MediaItem = RoomMedia['media'][number];
type TilesProps = { sections: readonly Section<MediaItem>[]; onOpen: (messageId: string) => void };

function Tiles({ sections, onOpen }: TilesProps) {
  const { width } = useWindowDimensions();
  // Three tiles and the two gaps between them fill a row. With 352 left inside the gutters, (352 -
  // 8) / 3 rounds down to 114, and 3 * 114 + 8 = 350 fits; rounded up to 115 it would take 353,
  // and the third tile would wrap.
  const size = Math.floor((width - 2 * space.gutter - 2 * GAP) / 3);
  return sections.map(({ title, items }) => (
    <View key={title}>
      <XKicker style={styles.kicker}>{title}</XKicker>
      <View style={styles.grid}>
        <MotionList>
          {items.map((item, index) => (
            <MotionRow key={item.messageId}>
              <Tile
                item={item}
                size={size}
                r={tileRadius(index, items.length)}
                onPress={() => onOpen(item.messageId)}
              />
            </MotionRow>
          ))}
        </MotionList>
      </View>
    </View>
  ));
}

type TileProps = { item: MediaItem; size: number; r: number; onPress: () => void };

/**
 * A component of its own because usePhoto is a hook: it has to be called once for each tile, not
 * inside the loop of a list whose length changes.
 */
const Tile = ({ item, ...tile }: TileProps) => <Thumb {...tile} item={item} uri={usePhoto('media', item.thumbPath)} />;

type LinksProps = { sections: readonly Section<RoomMedia['links'][number]>[]; onShow: (messageId: string) => void };

/**
 * The key of a row joins message and address, as one message may hold several links and its id
 * alone would repeat.
 */
function Links({ sections, onShow }: LinksProps) {
  return sections.map(({ title, items }) => (
    <View key={title}>
      <XKicker style={styles.kicker}>{title}</XKicker>
      <GlassList>
        {items.map(({ messageId, url, createdAt }, index) => (
          <GlassRow
            key={`${messageId} ${url}`}
            icon={<AppIcon icon={IconLink} />}
            label={linkHost(url)}
            sub={url.length > LONGEST ? `${url.slice(0, LONGEST)}…` : url}
            value={dayAndMonth(createdAt)}
            last={index === items.length - 1}
            accessibilityLabel={`${linkHost(url)}, ${clockOf(createdAt)}. Hold to show it in the chat.`}
            onPress={() => openLink(url)}
            onLongPress={() => onShow(messageId)}
          />
        ))}
      </GlassList>
    </View>
  ));
}

type DocsProps = {
  sections: readonly Section<RoomMedia['docs'][number]>[];
  onOpen: (messageId: string) => void;
  onShow: (messageId: string) => void;
};

function Docs({ sections, onOpen, onShow }: DocsProps) {
  return sections.map(({ title, items }) => (
    <View key={title}>
      <XKicker style={styles.kicker}>{title}</XKicker>
      <GlassList>
        {items.map((item, index) => (
          <Doc
            key={item.messageId}
            item={item}
            last={index === items.length - 1}
            onPress={() => onOpen(item.messageId)}
            onLongPress={() => onShow(item.messageId)}
          />
        ))}
      </GlassList>
    </View>
  ));
}

type DocProps = { item: RoomMedia['docs'][number]; last: boolean; onPress: () => void; onLongPress: () => void };

/** A document, with how far it is loaded while it opens, or why it didn't. */
function Doc({ item: { messageId, name, size, createdAt }, ...row }: DocProps) {
  const fraction = useDownloadProgress(messageId);
  const notice = useFileNotice(messageId);
  // Progress goes before a notice, and a notice before the size. A fraction of 0.456 reads
  // "Opening 45%"; rounding down keeps 100% back until the file is all there.
  const state = fraction === null ? (notice ?? formatBytes(size)) : `Opening ${Math.floor(fraction * 100)}%`;
  return (
    <GlassRow
      {...row}
      icon={<AppIcon icon={IconPage} />}
      label={displayFileName(safeFileName(name), LONGEST)}
      sub={state}
      value={dayAndMonth(createdAt)}
      accessibilityLabel={`${safeFileName(name)}, ${state}, ${clockOf(createdAt)}. Hold to show it in the chat.`}
    />
  );
}

const styles = StyleSheet.create({
  kicker: { marginTop: xs.section, marginBottom: 10 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP },
});
