/*
 * Shows one circle as a row with some of its people, and unfolds a radio list below it when there
 * is more than one to choose from. The choice belongs to the parent: a press hands an id to
 * onChoose, and the new circle comes back as chosen. Just the open or closed state of the list is
 * kept here.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { HexStack } from '@/design/shapes/HexStack';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { useRoomPeople } from '@/presence/status/useRoomPeople';
import { IconCheck } from '@/ui/dev2/icons';

type Circle = { id: string; name: string };
/**
 * There must be a chosen circle, so the parent leaves this out until it has one. If circles lacks
 * it, no radio is checked.
 */
type Props = { circles: Circle[]; chosen: Circle; onChoose: (id: string) => void };

/** The circle that a check-in goes to, and the others when there are any. */
export function SendTo({ circles, chosen, onChoose }: Props) {
  const [isOpen, setOpen] = useState(false);
  const palette = useDev2();
  const nameLines = useRoomyLine();
  const { people } = useRoomPeople(chosen.id);
  // The list asks for this as well as for isOpen, so it goes away when the circles shrink to one
  // while it is open.
  const canChange = circles.length > 1;
  // Shared by the two wrappers below: a button when there is a choice, or else a plain group with
  // the same look.
  const row = (
    <>
      <DText s="meta" color={palette.muted}>
        To
      </DText>
      <HexStack max={3} people={people.map(({ memberId, name, tone }) => ({ id: memberId, letter: name, tone }))} />
      <DText s="label" numberOfLines={nameLines} style={styles.name}>
        {chosen.name}
      </DText>
    </>
  );
  return (
    <View style={[styles.box, { backgroundColor: palette.fill }]}>
      {canChange ? (
        <Press
          accessibilityRole="button"
          accessibilityLabel={`To ${chosen.name}. Change`}
          aria-expanded={isOpen}
          onPress={() => setOpen(!isOpen)}
          style={styles.row}
        >
          {row}
          <DText s="meta" weight="500" color={palette.accent.text}>
            Change
          </DText>
        </Press>
      ) : (
        <View accessible role="group" accessibilityLabel={`To ${chosen.name}`} style={styles.row}>
          {row}
        </View>
      )}
      {isOpen && canChange && (
        <View accessibilityRole="radiogroup" accessibilityLabel="Send to">
          {circles.map(({ id, name }) => {
            // Compared by id, since two circles may have the same name.
            const isChosen = id === chosen.id;
            return (
              <Press
                key={id}
                accessibilityRole="radio"
                accessibilityLabel={name}
                aria-checked={isChosen}
                onPress={() => {
                  onChoose(id);
                  // Closes also after a press of the circle already chosen; onChoose then gets the
                  // same id again.
                  setOpen(false);
                }}
                style={[styles.row, styles.choice, { borderColor: palette.hair.soft }]}
              >
                <DText s="label" weight={isChosen ? '600' : '400'} numberOfLines={nameLines} style={styles.name}>
                  {name}
                </DText>
                {isChosen && <IconCheck size={14} color={palette.accent.text} />}
              </Press>
            );
          })}
        </View>
      )}
    </View>
  );
}

/**
 * The name takes the free width, which pushes "Change" or the check mark to the end of the row.
 */
const styles = StyleSheet.create({
  box: { borderRadius: radius.md },
  row: {
    minHeight: size.segment + space.g4,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g8,
    paddingVertical: space.g8,
    paddingHorizontal: space.rowPadX,
  },
  choice: { borderTopWidth: 1 },
  name: { flex: 1 },
});
