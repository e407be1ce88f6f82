/*
 * Shows a room's shared lists, one at a time, with items to tick, add and remove, and a field to
 * start another list. Changes run through `act`, which stores them, turns a failure into a message
 * at the bottom and reads again what was touched. The items of each opened list have a reading and
 * ticks of their own, kept in ListsBody, so they outlive the List that shows them. Typed lines go
 * through useLine, which needs the boolean from `act` to know whether to bring the text back.
 */
import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { createIds } from '@/backend/data/storeOnce';
import { Footnote } from '@/conversation/pages/Footnote';
import { Segmented } from '@/conversation/pages/Segmented';
import { ListItem, QuietFirst } from '@/design/motion/classic/entrances';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import { Text } from '@/design/type/Text';
import { heldMenu } from '@/platform/keys/heldMenu';
import { createReading } from '@/rooms/reading';
import { useKeptReading, useReading } from '@/rooms/useReading';
import { useStore } from '@/store';
import { ActionChip } from '@/ui/classic/ActionChip';
import { RollingNumber } from '@/ui/classic/dates/RollingNumber';
import { Rule } from '@/ui/classic/Rule';
import { SkeletonPage } from '@/ui/classic/Skeleton';
import { DrawnTick } from '@/ui/classic/Tick';
import { noRing } from '@/ui/parts/noRing';
import {
  addItem,
  makeList,
  readItems,
  readLists,
  removeItem,
  setDone,
  type SharedList,
  type SharedListItem,
} from '../data/lists';
import { createTicks, isDone } from './ticks';
import { useLine } from './useLine';

const REFRESH_MS = 8_000;

/** Makes a change, reads anew what it has changed, and answers whether it was stored. */
type Act = (where: string, change: () => Promise<unknown>, readAgain: () => Promise<void>) => Promise<boolean>;
type WithId = ReturnType<typeof createIds>;

/** What stands on a list, and what has been ticked there. */
function openItems(listId: string) {
  const reading = createReading(() => readItems(listId), 'lists.read', { againMs: REFRESH_MS });
  // The ticks count in turns of this very reading. With the count of another one, a mark would
  // give way too early or too late.
  return { reading, ticks: createTicks(reading.turns) };
}

/** A room's lists, to tick off together. Another room needs a key of its own. */
export function ListsBody({ roomId }: { roomId: string }) {
  const { c } = useTheme();
  const { answer: lists, error, load } = useReading(() => readLists(roomId), 'lists.read', { againMs: REFRESH_MS });
  // Filled while rendering and never replaced, so a new entry causes no further render. Its
  // entries stay until the body unmounts.
  const [opened] = useState(() => new Map<string, ReturnType<typeof openItems>>());
  // Passed uncalled, so React runs it once, and items and new lists share the one result.
  const [withId] = useState(createIds);
  const [selected, select] = useState<string | null>(null);
  const [failure, setFailure] = useFailure();
  // Falls back to the first list when nothing is selected or the selected one is gone, and to
  // undefined when there are none.
  const list = lists?.find(({ id }) => id === selected) ?? lists?.[0];
  // Sets state during the render, which ends after one more round because both sides are then
  // equal. With A and B read first, A is selected; if C, A, B come next, A stays. Only when A is
  // gone does C take over.
  if (lists && selected !== (list?.id ?? null)) select(list?.id ?? null); // a newer list doesn't take its place

  /** Those of a list that was open before are still there. */
  function itemsOf(listId: string) {
    // The second call for a list finds the entry of the first, so coming back to it shows what was
    // read and ticked before.
    const items = opened.get(listId) ?? openItems(listId);
    opened.set(listId, items);
    return items;
  }

  // It doesn't reject when a change fails but answers false, so callers may drop the promise. A
  // message from an earlier failure goes as soon as the next change starts.
  const act: Act = async (where, change, readAgain) => {
    setFailure(null);
    try {
      await change();
      return true;
    } catch (reason) {
      report(reason, where);
      setFailure(humanError(reason, "That didn't save. Nothing changed. Try again."));
      return false;
    } finally {
      // Also runs after a failure, as a change may have arrived although its answer was lost. It
      // isn't awaited, so the caller learns the outcome before the new reading is in.
      void readAgain();
    }
  };

  // The key gives each list a List of its own, so hooks and draft aren't shared between two. An
  // empty answer says so, while no answer at all shows the skeleton or the error. A new list can
  // be started in all of these cases.
  return (
    <View style={styles.body}>
      {lists && lists.length > 1 && list && (
        <Segmented
          options={lists.map(({ id, title }) => ({ key: id, label: title }))}
          value={list.id}
          onChange={select}
        />
      )}
      {list ? (
        <List key={list.id} list={list} opened={itemsOf(list.id)} withId={withId} act={act} />
      ) : lists ? (
        <Text color={c['text.muted']}>No lists yet.</Text>
      ) : (
        <Awaited error={error} onRetry={load} />
      )}
      <NewList roomId={roomId} withId={withId} act={act} load={load} />
      {failure && <Footnote error>{failure}</Footnote>}
    </View>
  );
}

/** Stands where nothing has been read yet, and says when that has failed. */
function Awaited({ error, onRetry }: { error: unknown; onRetry: () => void }) {
  const { c } = useTheme();
  // Both callers come here only while they have no answer, so this error is about a first reading,
  // not a later refresh.
  if (!error) return <SkeletonPage label="Loading lists" />;
  return (
    <View style={styles.failed}>
      <Text color={c['text.muted']} accessibilityLiveRegion="assertive">
        {humanError(error, "We couldn't load your lists. Try again.")}
      </Text>
      <ActionChip label="Try again" onPress={onRetry} />
    </View>
  );
}

type ListProps = { list: SharedList; opened: ReturnType<typeof openItems>; withId: WithId; act: Act };

function List({ list: { id, title }, opened: { reading, ticks }, withId, act }: ListProps) {
  const { c } = useTheme();
  // The reading is handed in and not created here, or it would be lost with each switch of lists.
  // `turn` belongs to `answer`, and isDone needs the two together.
  const { answer: items, turn, error, load } = useKeptReading(reading);
  const marks = useStore(ticks.marks);
  // The count, the look of an item and what the next press asks for all use this, so they agree
  // even before the server knows of a tick.
  const done = (item: SharedListItem) => isDone(item, marks, turn);
  // The key for the id holds both list and text, so the same words on two lists are kept apart.
  const [line, setLine, addLine] = useLine(`list:${id}:line`, (text) =>
    act('lists.add', () => withId(`${id} ${text}`, (itemId) => addItem(id, text, itemId)), load),
  );
  // ticks.tick shows the mark at once and throws if storing fails. `act` catches that and shows
  // the message, while the mark has already been withdrawn.
  const tick = ({ id: itemId }: SharedListItem, isTicked: boolean) =>
    void act('lists.tick', () => ticks.tick(itemId, isTicked, () => setDone(itemId, isTicked)), load);
  // Has to stay below the hooks, since their number may not change between renders.
  if (!items) return <Awaited error={error} onRetry={load} />;
  // Three items with one just pressed read "2 of 3 left", without waiting for an answer.
  const open = items.filter((item) => !done(item)).length;
  return (
    <View>
      <View style={styles.head}>
        <Text variant="display.1" style={styles.title}>
          {title}
        </Text>
        <RollingNumber value={`${open} of ${items.length} left`} variant="meta" color={c['text.faint']} />
      </View>
      <QuietFirst>
        {items.map((item) => (
          <ListItem key={item.id}>
            <Item
              text={item.body}
              done={done(item)}
              onPress={() => tick(item, !done(item))}
              onRemove={() => void act('lists.remove', () => removeItem(item.id), load)}
            />
            <Rule />
          </ListItem>
        ))}
      </QuietFirst>
      <View style={styles.row}>
        <Text aria-hidden color={c['text.faint']} style={styles.plus}>
          +
        </Text>
        <Line label="Add an item" value={line} maxLength={500} onChange={setLine} onSubmit={addLine} />
      </View>
      <Footnote>Press and hold an item to delete it.</Footnote>
    </View>
  );
}

type ItemProps = { text: string; done: boolean; onPress: () => void; onRemove: () => void };

function Item({ text, done, onPress, onRemove }: ItemProps) {
  const { c } = useTheme();
  // The tick and the struck text are only for the eye, so the role, the checked state and the
  // label tell a screen reader the same.
  return (
    <PressScale
      accessibilityRole="checkbox"
      aria-checked={done}
      accessibilityLabel={text}
      onPress={onPress}
      {...heldMenu(onRemove, 'Delete')}
      style={styles.row}
    >
      <View
        style={[styles.box, { borderColor: done ? c.gold : c['rule.strong'] }, done && { backgroundColor: c.gold }]}
      >
        {done && <DrawnTick size={14} color={c['bg.page']} strokeWidth={2.2} />}
      </View>
      <Text color={done ? c['text.faint'] : undefined} style={[styles.text, done && styles.struck]}>
        {text}
      </Text>
    </PressScale>
  );
}

type NewListProps = { roomId: string; withId: WithId; act: Act; load: () => Promise<void> };

function NewList({ roomId, withId, act, load }: NewListProps) {
  const { c } = useTheme();
  const [isOpen, setOpen] = useState(false);
  // The form closes only once the list is stored. After a failure it stays open, because useLine
  // puts the name back into this field.
  const [name, setName, make] = useLine(`list:new:${roomId}`, async (title) => {
    // `load` reads the room's lists here, whereas in List it reads the items of one list.
    const made = await act('lists.make', () => withId(title, (id) => makeList(roomId, title, id)), load);
    if (made) setOpen(false);
    return made;
  });
  const edge = { borderColor: c['rule.strong'] };
  if (isOpen) {
    return (
      <View style={[styles.start, edge]}>
        <Line
          label="List name"
          placeholder="Name your list"
          value={name}
          maxLength={120}
          onChange={setName}
          onSubmit={make}
        />
      </View>
    );
  }
  return (
    <PressScale
      accessibilityRole="button"
      accessibilityLabel="Start a list"
      onPress={() => setOpen(true)}
      style={[styles.start, styles.dashed, edge]}
    >
      <Text variant="label" color={c['gold.text']}>
        Start a list
      </Text>
    </PressScale>
  );
}

type LineProps = {
  label: string;
  placeholder?: string;
  value: string;
  maxLength: number;
  onChange: (text: string) => void;
  onSubmit: () => void;
};

/** A line to type. It keeps the focus, for the next one. */
function Line({ label, placeholder = label, value, maxLength, onChange, onSubmit }: LineProps) {
  const { c } = useTheme();
  return (
    <TextInput
      accessibilityLabel={label}
      placeholder={placeholder}
      placeholderTextColor={c['text.faint']}
      cursorColor={c.gold}
      value={value}
      maxLength={maxLength}
      onChangeText={onChange}
      onSubmitEditing={onSubmit}
      submitBehavior="submit"
      blurOnSubmit={false} // the same for a browser
      returnKeyType="done"
      style={[classicText('body'), styles.line, { color: c['text.primary'] }]}
    />
  );
}

/**
 * Items and the line for a new one share `row`, and the plus is as wide as the box, 20, so their
 * texts line up.
 */
const styles = StyleSheet.create({
  body: { gap: space[11] },
  failed: { alignItems: 'flex-start', gap: space[7] },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', gap: space[5], marginBottom: space[5] },
  title: { flexGrow: 1, flexShrink: 1 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[7],
    minHeight: control.touchMin,
    paddingVertical: space[4],
  },
  box: {
    width: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderRadius: radius.sm - 2,
  },
  text: { flex: 1, minWidth: 0 },
  struck: { textDecorationLine: 'line-through' },
  plus: { width: 20, textAlign: 'center' },
  start: {
    justifyContent: 'center',
    alignItems: 'center',
    flexDirection: 'row',
    minHeight: control.buttonMinHeight,
    paddingHorizontal: space[9],
    borderWidth: control.hairline,
    borderRadius: radius.lg,
  },
  dashed: { borderStyle: 'dashed' },
  line: { flex: 1, minWidth: 0, minHeight: control.touchMin, ...noRing },
});
