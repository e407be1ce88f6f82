/*
 * Supplies the round buttons for the ends of the room's headers. They share one button of fixed
 * size and ground, which takes its glyph as a child and its spoken name as a label, since a glyph
 * has no words. What a press does comes from the caller, except for the way back, which a hook
 * provides.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useBack } from '@/ui/back';
import { IconBack, IconGear, IconMore, IconPhone } from '@/ui/dev2/icons';
import { MoreMenu, type MoreMenuItem } from '@/ui/dev2/MoreMenu';
import { Drawing } from '@/ui/icon';
import { RoundButton } from '@/ui/parts/RoundButton';

/**
 * The empty box uses it as well, so that a title between a button and that box stays centred.
 */
const ROUND = 38;

type RoundProps = { label: string; onPress?: () => void; children: ReactNode; disabled?: boolean };

export function RoomRound(props: RoundProps) {
  const { fillStrong, text } = useDev2();
  // The look comes after the spread props, so callers can't change the size that the headers count
  // on.
  return <RoundButton {...props} look={{ size: ROUND, box: { backgroundColor: fillStrong }, ink: text }} />;
}

/** As wide as a button, for a header that has none at that end. */
export const NoRound = () => <View style={styles.none} />;

/** The way back, where there is one. */
export function RoomBack({ hero = false }: { hero?: boolean }) {
  const { text } = useDev2();
  const back = useBack();
  // An empty box and not null: a header that spreads its children between its ends would otherwise
  // move its title to the side.
  if (!back.show) return <NoRound />;
  return (
    <RoomRound label="Back" onPress={back.go}>
      <IconBack size={hero ? 20 : 18} strokeWidth={hero ? 1.6 : 1.7} color={text} />
    </RoomRound>
  );
}

type CallsProps = { onAudio: () => void; onVideo: () => void; disabled?: boolean };

/**
 * One flag disables both calls; left out, both can be pressed.
 */
export function RoomCalls({ onAudio, onVideo, disabled }: CallsProps) {
  const { text } = useDev2();
  return (
    <View style={styles.calls}>
      <RoomRound label="Start a voice call" onPress={onAudio} disabled={disabled}>
        <IconPhone size={18} strokeWidth={1.6} color={text} />
      </RoomRound>
      <RoomRound label="Start a video call" onPress={onVideo} disabled={disabled}>
        <VideoGlyph colour={text} />
      </RoomRound>
    </View>
  );
}

const camera = 'M5 6h9a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V8a2 2 0 0 1 2-2zM16 10l5-3v10l-5-3z';

export const VideoGlyph = ({ colour }: { colour: string }) => (
  <Drawing d={camera} size={18} stroke={colour} strokeWidth={1.6} />
);

/**
 * Lets the headers name the type of a menu's items without importing the menu itself.
 */
export type RoomMenuItem = MoreMenuItem;

export function RoomMore({ items }: { items: readonly RoomMenuItem[] }) {
  const { text } = useDev2();
  // The menu hands over the function that opens it, and the round button takes that as its press
  // handler, so no open state is kept here.
  return (
    <MoreMenu
      kicker="Couples room"
      items={items}
      button={(open) => (
        <RoomRound label="More" onPress={open}>
          <IconMore size={20} color={text} />
        </RoomRound>
      )}
    />
  );
}

/**
 * On a hero only the line gets thinner, 1.6 for 1.7. The size stays 18, while the back button also
 * grows from 18 to 20.
 */
export function RoomGear({ onPress, hero = false }: { onPress: () => void; hero?: boolean }) {
  const { text } = useDev2();
  return (
    <RoomRound label="Couples room settings" onPress={onPress}>
      <IconGear size={18} strokeWidth={hero ? 1.6 : 1.7} color={text} />
    </RoomRound>
  );
}

const styles = StyleSheet.create({
  none: { width: ROUND, height: ROUND },
  calls: { flexDirection: 'row', gap: 8 },
});
