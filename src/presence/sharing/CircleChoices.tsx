/*
 * Builds the grid in which the user switches what each circle sees. The stored choices are read
 * again when the screen gets focus, joined to the circles by id, and handed to ConsentGrid as
 * columns. A press comes back through flip, which asks what has to be asked and only then tells
 * the choices to share.
 */
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { dialogs } from '@/platform/screen/dialogs';
import type { Layer, LayerChoice, Room, RoomPerson } from '@/rooms/room';
import { facesOf } from '@/rooms/useCirclePeople';
import { askLocation, openAppSettings } from '@/platform/device/permissionGrants';
import { useStore } from '@/store';
import { opens } from '../home/kit/opens';
import { type ConsentColumn, ConsentEmpty, ConsentGrid, type ConsentPart } from './ConsentGrid';
import { flipQuestion } from './flipQuestion';
import type { SharingChoices } from './sharingChoices';

/**
 * The order here is the order of the rows. The photo is a layer too, but its key is kept out by
 * the type.
 */
const PARTS: readonly ConsentPart<Exclude<Layer, 'photo'>>[] = [
  { key: 'place', label: 'Place' },
  { key: 'glow', label: 'Feeling' },
  { key: 'activity', label: 'Activity' },
  {
    key: 'battery',
    label: 'Battery',
    more: { label: 'Battery settings: always, only when low, or never', onPress: opens('/battery') },
  },
  { key: 'exact', label: 'Exact location' },
];

type Props = {
  /** Null while they are not known. */
  circles: readonly Room[] | null;
  people: Readonly<Record<string, RoomPerson[]>>;
  choices: SharingChoices;
};

/** What each circle sees, to be switched. */
export function CircleChoices({ circles, people, choices }: Props) {
  const layers = useStore(choices.layers);
  // Joined into one string, because an array made in each render would start the reading anew each
  // time. With no circles, or none known, it is falsy and nothing is read.
  const ids = circles?.map(({ id }) => id).join();
  // The battery's own screen changes them too.
  useFocusEffect(useCallback(() => (ids ? eachTimeOnline(choices.readLayers) : undefined), [ids, choices]));

  const choiceBy = new Map(layers.map((choice) => [choice.constellationId, choice]));
  // A circle whose choices have not come yet is left out, rather than shown with everything off.
  const read = circles?.filter(({ id }) => choiceBy.has(id)) ?? [];
  if (circles?.length === 0) {
    return <ConsentEmpty text="You're not in a circle yet, so nothing is shared with anyone." />;
  }
  // Also met while the circles themselves are null.
  if (read.length === 0) return <ConsentEmpty text="Reading what you share." />;
  return (
    <ConsentGrid
      columns={read.map((circle) => columnOf(circle, people[circle.id]))}
      parts={PARTS}
      isOn={(id, part) => choiceBy.get(id)?.[part] ?? false}
      onFlip={(column, part) => void flip(column, part, choiceBy.get(column.id), choices)}
    />
  );
}

const columnOf = ({ id, name }: Room, people?: readonly RoomPerson[]): ConsentColumn => ({
  id,
  name,
  people: facesOf(people).map((person) => ({ id: person.memberId, letter: person.name, tone: person.tone })),
});

/**
 * Turns one switch, in a fixed order: the question, then the phone's permission, then the change.
 * Leaving at either of the first two sends nothing.
 */
async function flip(
  { id, name }: ConsentColumn,
  part: ConsentPart<Layer>,
  shown: LayerChoice | undefined,
  choices: SharingChoices,
): Promise<void> {
  // The new state is the opposite of what was shown at the press; a layer without a known choice
  // counts as off, so it would be turned on.
  const on = !shown?.[part.key];
  const question = flipQuestion(part, name, on);
  if (question && !(await dialogs.confirm(question))) return;
  // Only turning the exact location on needs the phone's permission; turning it off must work
  // without.
  if (on && part.key === 'exact' && !(await mayLocate(choices))) return;
  await choices.share(id, part.key, on);
}

/** Makes sure that there will be a place to share, or says why not. */
async function mayLocate({ problem }: SharingChoices): Promise<boolean> {
  // A request that fails is treated as a refusal, so flip gets an answer instead of an error.
  const grant = await askLocation().catch(() => 'denied' as const);
  if (grant === 'always' || grant === 'while') return true;
  if (grant === 'denied') {
    problem.set('Velmora needs your location to share it. Nothing was shared.');
    return false;
  }
  const opensSettings = await dialogs.confirm({
    title: 'Location is off for Velmora',
    message: 'Allow location in Velmora’s settings to share your exact location. Nothing was shared.',
    cancel: 'Not now',
    action: 'Open settings',
  });
  if (opensSettings) openAppSettings();
  // False even when the settings were opened, since nothing is known yet of what the user does
  // there. They press the switch again afterwards.
  return false;
}
