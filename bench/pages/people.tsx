/*
 * Measures a list of three hundred people, once with the app's row and once with a bare row of
 * plain views. `compare` calls `drawOnce` for both by turns, and each call mounts a new list,
 * changes one line and removes it all again. The change reaches the list through `shown`, which
 * `List` fills when it mounts, so only one list may be up at a time.
 */
import { type ComponentType, useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { Image, StyleSheet, Text, View } from 'react-native';
import { notePhotoPaths } from '@/backend/media/personPhotos';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { ListRow } from '@/ui/dev2/ListRow';
import { Face } from '@/ui/people/Face';
import { compare, drawingTime } from './compare';

type Person = { id: string; name: string; line: string };

const people: Person[] = Array.from({ length: 300 }, (_, i) => ({ id: `${i}`, name: `Person ${i}`, line: 'At home' }));
const nothing = () => {};

const Ours = ({ id, name, line }: Person) => (
  <ListRow title={name} sub={line} icon={<Face size={34} name={name} tone="sage" userId={id} />} onPress={nothing} />
);

/** What no such row can do without. */
const Bare = ({ name, line }: Person) => (
  <View style={styles.row}>
    <View style={styles.face}>
      <Image source={picture} style={styles.face} />
    </View>
    <View style={styles.words}>
      <Text style={styles.name}>{name}</Text>
      <Text style={styles.line}>{line}</Text>
    </View>
  </View>
);

/**
 * The picture is within the address itself, so the bare rows wait for no network.
 */
const picture = { uri: 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7' };
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 44, padding: 12 },
  face: { width: 34, height: 38 },
  words: { flex: 1 },
  name: { fontFamily: 'Geologica-Medium', fontSize: 15, lineHeight: 20 },
  line: { fontFamily: 'Geologica-Regular', fontSize: 12, lineHeight: 17 },
});

/**
 * The way from `drawOnce` into the mounted list. Each new list overwrites what the one before it
 * left here.
 */
const shown: { change?: () => void } = {};

function List({ of: Row }: { of: ComponentType<Person> }) {
  const [line, setLine] = useState('At home');
  useEffect(() => void (shown.change = () => setLine('On the way')), []);
  // Only row 150 gets the state; the others receive the same words as before, though the list
  // passes through all of them.
  return people.map((person) => <Row key={person.id} {...person} line={person.id === '150' ? line : person.line} />);
}

function drawOnce(Row: ComponentType<Person>) {
  const frame = document.body.appendChild(document.createElement('div'));
  const root = createRoot(frame);
  const first = drawingTime(() =>
    root.render(
      <ThemeProvider>
        <List of={Row} />
      </ThemeProvider>,
    ),
  );
  // The callback has nothing to do, because `takeRecords` fetches the changes before the browser
  // would deliver them. Watching starts after the first drawing, which would otherwise fill the
  // records.
  const watch = new MutationObserver(nothing);
  watch.observe(frame, { subtree: true, childList: true, characterData: true, attributes: true });
  const next = drawingTime(() => shown.change?.());
  // A change within row 150 has a target whose text ends with the new line. A target further up,
  // such as the whole list, ends with the last person's `At home` and counts as a fault, and so
  // does any other row.
  const others = watch.takeRecords().filter(({ target }) => !target.textContent?.endsWith('On the way'));
  if (others.length > 0) throw new Error('Rows that had not changed were touched');
  root.unmount();
  frame.remove();
  return { first, next };
}

/** Milliseconds to draw three hundred rows with a face each, and to draw them again when one has changed. */
export function measure() {
  notePhotoPaths(Object.fromEntries(people.map(({ id }) => [id, null])));
  return compare(drawOnce, Ours, Bare);
}
