/*
 * Lays out the choices of the send menu: two large doors, the circle that a check-in would go to,
 * and two smaller actions. The id of that circle is held here. SendTo shows it and reports another
 * through onChoose, and the Check-in door puts it into the address as room; the other three
 * choices pass no circle on.
 */
import { router } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GlassBackdrop } from '@/design/glass/GlassBackdrop';
import { Enter, Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { OutlineAction } from '@/presence/home/OutlineAction';
import { useRooms } from '@/rooms/RoomsContext';
import { IconCamera, IconFlame, IconKey, IconPlus } from '@/ui/dev2/icons';
import { SendTo } from './SendTo';

/** What can be started from anywhere. Each choice takes the sheet's place, so that back leads to what was under it. */
export function SendBody() {
  const { rooms: circles, selected } = useRooms();
  const { accent, text } = useDev2();
  // An id and not the circle itself, so that its name is read afresh from the rooms at each
  // render. Once set it follows SendTo alone: a later change of selected does not move it.
  const [chosenId, choose] = useState<string>();
  if (!chosenId && selected) choose(selected.id); // a link may open this before the rooms are there
  // Undefined while no id is held, or when circles has none with that id. Then the SendTo row is
  // left out and Check-in opens /flare without a circle.
  const chosen = circles.find(({ id }) => id === chosenId);
  return (
    <View style={styles.body}>
      <Enter style={styles.row}>
        <Door
          title="Check-in"
          line="Ask if they're home safe, or tell them you are"
          icon={<IconFlame size={20} color={accent.text} />}
          hot
          onPress={() => router.replace({ pathname: '/flare', params: { room: chosen?.id } })}
        />
        <Door
          title="Moment"
          line="A photo, a video or a line"
          icon={<IconCamera size={20} color={text} />}
          onPress={() => router.replace('/spark/new')}
        />
      </Enter>
      {chosen && (
        <Enter index={1}>
          <SendTo circles={circles} chosen={chosen} onChoose={choose} />
        </Enter>
      )}
      <Enter index={2} style={styles.row}>
        <OutlineAction
          label="Join a circle"
          icon={<IconKey size={17} color={accent.text} />}
          onPress={() => router.replace('/join')}
        />
        <OutlineAction
          label="Start a circle"
          icon={<IconPlus size={17} color={accent.text} />}
          onPress={() => router.replace('/new/name')}
        />
      </Enter>
    </View>
  );
}

type DoorProps = { title: string; line: string; icon: ReactNode; hot?: boolean; onPress: () => void };

/**
 * A tile that is read out as one button with both texts, as in "Moment. A photo, a video or a
 * line".
 */
function Door({ title, line, icon, hot = false, onPress }: DoorProps) {
  const palette = useDev2();
  const { accent } = palette;
  // The hot door has a border of 1, which takes room inside the tile. The glass one has 1 more
  // padding instead, so the content of both starts equally far from the edge.
  const ground = hot
    ? {
        backgroundColor: accent.wash,
        borderWidth: 1,
        borderColor: accent.rule,
        ...backgroundImage(gradient.checkinTile(palette)),
      }
    : styles.glass;
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={`${title}. ${line}`}
      onPress={onPress}
      style={[styles.door, ground]}
    >
      {!hot && <GlassBackdrop radius={radius.lg} />}
      <View style={[styles.icon, { backgroundColor: hot ? accent.wash2 : palette.fillStrong }]}>{icon}</View>
      <View style={styles.words}>
        <DText s="row.strong" maxFontSizeMultiplier={1.6}>
          {title}
        </DText>
        <DText s="meta" color={palette.body}>
          {line}
        </DText>
      </View>
    </Press>
  );
}

/**
 * With flex 1 and minWidth 0 two doors share the row evenly, however long their words. The height
 * is a minimum, so larger text can stretch a door, and overflow cuts the backdrop to the round
 * corners.
 */
const styles = StyleSheet.create({
  body: { gap: space.g12 },
  row: { flexDirection: 'row', gap: space.g12 },
  door: {
    flex: 1,
    minWidth: 0,
    minHeight: 150,
    gap: space.g14,
    padding: space.cardPad,
    borderRadius: radius.lg,
    overflow: 'hidden',
  },
  glass: { padding: space.cardPad + 1 }, // the other has a border
  icon: {
    width: size.iconButton,
    height: size.iconButton,
    borderRadius: radius.tile,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { gap: space.g4 },
});
