/*
 * Shows the active circle as a pill and opens a menu to switch, join or start one. Whether the
 * menu is open is the only state here; the choice itself belongs to the caller, who gets the id
 * through `onSelect` and passes the new `active` back. The pill hands its remaining props straight
 * on to the menu. There, each choice closes the window first and then runs its action, while a
 * press beside the menu only closes it.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ToneKey } from '@/backend/models/tone';
import { Press } from '@/design/motion';
import { HexStack } from '@/design/shapes/HexStack';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { IconCheck, IconChevronDown, IconKey, IconPlus } from '@/ui/dev2/icons';
import { radioState } from '@/ui/dev2/settings/radioState';
import { Beside, WayOut } from '@/ui/parts/Beside';
import { OverScreen } from '@/ui/parts/OverScreen';
import { OutlineAction } from '../OutlineAction';

type Circle = { id: string; name: string };

/**
 * `circles` should include the active one, or no row in the menu is marked. `people` feeds only
 * the small stack of shapes in the pill, which shows up to three and is left out when the list is
 * empty.
 */
type Props = {
  circles: readonly Circle[];
  active: Circle;
  /** The first of its people. */
  people: readonly { id: string; letter: string; tone: ToneKey }[];
  onSelect: (id: string) => void;
  onStart: () => void;
  onJoin: () => void;
};

/** Names the circle that shows, and leads to the others. */
export function CirclePill({ circles, active, people, ...actions }: Props) {
  const { fill, hair, muted } = useDev2();
  // Kept in the pill, so the menu can stay mounted and be told to hide through `visible`.
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Press
        accessibilityRole="button"
        accessibilityLabel={`Circle: ${active.name}. Change circle`}
        hitSlop={4}
        onPress={() => setOpen(true)}
        style={[styles.pill, { backgroundColor: fill, borderColor: hair.base }]}
      >
        {people.length > 0 && (
          <View aria-hidden>
            <HexStack people={people} max={3} />
          </View>
        )}
        <DText
          s="row.strong"
          accessibilityRole="header"
          numberOfLines={1}
          maxFontSizeMultiplier={1.2}
          style={styles.name}
        >
          {active.name}
        </DText>
        <IconChevronDown color={muted} />
      </Press>
      <CircleMenu isOpen={isOpen} onClose={() => setOpen(false)} circles={circles} active={active} {...actions} />
    </>
  );
}

/**
 * Everything the pill takes except the people, who are not drawn in the menu.
 */
type MenuProps = Omit<Props, 'people'> & { isOpen: boolean; onClose: () => void };

function CircleMenu({ isOpen, onClose, circles, active, onSelect, onStart, onJoin }: MenuProps) {
  const palette = useDev2();
  // The window covers the whole screen, status bar included, so the menu must add the inset
  // itself. With an inset of 47 it starts at 103.
  const { top } = useSafeAreaInsets();
  // Wraps an action for use as a press handler. The handler remembers `isOpen` from the render
  // that made it, so once the menu has been drawn as closed, its rows and buttons no longer do
  // anything.
  const leaveFor = (action: () => void) => () => {
    if (!isOpen) return; // the second press of two quick ones, on the fading window
    // Closing comes before the action, so the menu is already on its way out when the action
    // navigates or switches circles.
    onClose();
    action();
  };
  // The scrim comes before the menu and so lies under it: presses on the menu stay there, and
  // those around it close the window.
  return (
    <OverScreen visible={isOpen} onClose={onClose}>
      <Beside onPress={onClose} style={{ backgroundColor: palette.scrim }} />
      <View
        style={[
          styles.menu,
          {
            marginTop: top + 56,
            backgroundColor: palette.raised,
            borderColor: palette.hair.base,
            boxShadow: shadow.float(palette),
          },
        ]}
      >
        <ScrollView role="radiogroup" aria-label="Circles" style={styles.list}>
          {circles.map(({ id, name }) => {
            // Compared by id, since two circles may bear the same name. It drives the radio state,
            // the weight of the text and the check mark together. Pressing the active circle still
            // calls `onSelect` with its id.
            const isActive = id === active.id;
            return (
              <Press
                key={id}
                accessibilityLabel={name}
                {...radioState(isActive)}
                onPress={leaveFor(() => onSelect(id))}
                style={styles.circle}
              >
                <DText weight={isActive ? '600' : '400'} numberOfLines={1} style={styles.circleName}>
                  {name}
                </DText>
                {isActive && <IconCheck size={16} color={palette.accent.text} />}
              </Press>
            );
          })}
        </ScrollView>
        <View style={styles.actions}>
          <OutlineAction
            label="Join a circle"
            icon={<IconKey size={16} color={palette.text} />}
            onPress={leaveFor(onJoin)}
          />
          <OutlineAction
            label="Start a circle"
            icon={<IconPlus size={16} color={palette.text} />}
            onPress={leaveFor(onStart)}
          />
        </View>
      </View>
      <WayOut onPress={onClose} />
    </OverScreen>
  );
}

/**
 * The menu stops growing at 420. Then the list gives way and scrolls, because it may shrink but
 * not grow, and the two buttons under it stay in view. With few circles the list is only as high
 * as its rows.
 */
const styles = StyleSheet.create({
  pill: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    minHeight: 40,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g8,
    paddingHorizontal: space.g12,
    borderWidth: 1,
    borderRadius: radius.pill,
  },
  name: { flexShrink: 1 },
  menu: {
    maxHeight: 420,
    marginHorizontal: space.gutter,
    padding: space.g8,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  list: { flexGrow: 0, flexShrink: 1 },
  circle: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g12,
    minHeight: 44,
    paddingHorizontal: space.g12,
  },
  circleName: { flex: 1, minWidth: 0 },
  actions: { flexDirection: 'row', gap: space.g8, paddingTop: space.g8 },
});
