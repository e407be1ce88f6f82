/*
 * Checks in a real browser where the keyboard focus goes as screens and windows open, close and
 * change. Small screens are mounted as routes in a Stack that wraps each one in ScreenFrame, and
 * the tests press buttons by name and then poll the name of the focused element. The routes are
 * set up anew before each test and released after it.
 */
import { router, Stack, type Href } from 'expo-router';
import { useEffect, useState } from 'react';
import { Keyboard, Pressable, Text, TextInput, View } from 'react-native';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { keepFocus } from '@/platform/keys/keyboard';
import { showRoutes } from '@/testing/stage';
import { OverScreen } from '@/ui/parts/OverScreen';
import { ScreenFrame } from './ScreenFrame';

const Title = ({ children }: { children: string }) => <Text accessibilityRole="header">{children}</Text>;
const Button = ({ name, onPress }: { name: string; onPress?: () => void }) => (
  <Pressable role="button" accessibilityLabel={name} onPress={onPress}>
    <Text>{name}</Text>
  </Pressable>
);

function List() {
  // The key of the Menu button holds this flag, so opening and closing the window both mount a new
  // button. The element that was pressed is gone by the time the focus should return.
  const [isMenuOpen, setMenuOpen] = useState(false);
  const [rows, setRows] = useState(['One', 'Two', 'Three']);
  const [asked, setAsked] = useState<string | null>(null);
  const [hasFaces, setFaces] = useState(false);
  // Two is removed at its press, while One and Three first open the window that asks. That gives
  // one control which vanishes at once and one which vanishes behind a window.
  const remove = (row: string) => setRows(rows.filter((other) => other !== row));
  return (
    <View>
      <Title>List</Title>
      <Button key={String(isMenuOpen)} name="Menu" onPress={() => setMenuOpen(true)} />
      <Button name="Open" onPress={() => router.push('/dark' as Href)} />
      {rows.map((row) => (
        <Button key={row} name={row} onPress={() => (row === 'Two' ? remove(row) : setAsked(row))} />
      ))}
      <View {...keepFocus}>
        <TextInput accessibilityLabel="Words" />
        <Button
          name="Faces"
          onPress={() => {
            setFaces(true);
            Keyboard.dismiss();
          }}
        />
        {hasFaces && <Text>A smile</Text>}
      </View>
      <OverScreen label="Menu" visible={isMenuOpen} onClose={() => setMenuOpen(false)}>
        <Button name="Done" onPress={() => setMenuOpen(false)} />
      </OverScreen>
      {asked && (
        <OverScreen label="Sure?" onClose={() => setAsked(null)}>
          <Button name="Keep" onPress={() => setAsked(null)} />
          <Title>Sure?</Title>
          <Button
            name="Remove"
            onPress={() => {
              remove(asked);
              setAsked(null);
            }}
          />
        </OverScreen>
      )}
    </View>
  );
}

/** Its code or its data takes a while. */
function Late() {
  // For its first 200 ms the screen has neither a title nor a control, so the focus has to wait
  // for them.
  const [isThere, setThere] = useState(false);
  useEffect(() => void setTimeout(() => setThere(true), 200), []);
  if (!isThere) return null;
  return (
    <View>
      <Button name="Back" onPress={() => router.back()} />
      <Title>Late</Title>
      <Button name="Last" />
    </View>
  );
}

/** Each of its sets of controls has a camera, at another place and with another name. */
function Controls() {
  const [isOn, setOn] = useState(false);
  // One element is used at two places among the children. A press empties one place and fills the
  // other, so React mounts a new switch instead of moving the old one.
  const camera = (
    <Pressable role="switch" accessibilityLabel={isOn ? 'Turn off' : 'Turn on'} onPress={() => setOn(!isOn)}>
      <Text>Camera</Text>
    </Pressable>
  );
  return (
    <View>
      {isOn && camera}
      <Button name="Speaker" />
      {!isOn && camera}
    </View>
  );
}

const Screens = () => (
  <Stack
    screenOptions={{ headerShown: false }}
    screenLayout={({ children }) => <ScreenFrame>{children}</ScreenFrame>}
  />
);

const focused = () => {
  const at = document.activeElement;
  // The body holds the focus when nothing else does, which counts as null. A label comes before
  // the text, so buttons go by their label and titles by their words.
  return at === document.body ? null : (at?.ariaLabel ?? at?.textContent);
};
/**
 * Polled, because the focus moves some time after the press, once the new screen or window is
 * drawn.
 */
const at = (name: string) => expect.poll(focused).toBe(name);
const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

let release = () => {};
beforeEach(() => {
  release = showRoutes({
    './_layout.tsx': Screens,
    './index.tsx': List,
    './dark.tsx': Late,
    './call.tsx': Controls,
  });
});
afterEach(() => release());

it('keeps the keys in the screen in front, and goes to its title and back to what opened it', async () => {
  await at('List');
  await expect.poll(() => document.title).toBe('List · Velmora');
  await press('Open');
  await at('Late');
  await expect.poll(() => document.title).toBe('Late · Velmora');
  // Six tabs are more than the two buttons of the screen, so the focus goes round or leaves the
  // page. Stops on the body are null and filtered out; a button of the list beneath would show up
  // as a third name.
  const stops = new Set<string | null | undefined>();
  for (let i = 0; i < 6; i++) {
    await userEvent.tab();
    stops.add(focused());
  }
  expect([...stops].filter(Boolean).sort()).toEqual(['Back', 'Last']);
  await press('Back');
  await at('Open');
});

it('goes to what took the place of a control that vanished, also behind a window', async () => {
  await press('Two');
  // Either neighbour of the removed row will do.
  await expect.poll(focused).toMatch(/One|Three/);
  await press('Three');
  // The title gets the focus although the Keep button stands before it in the window.
  await at('Sure?');
  await press('Keep');
  await at('Three');
  await press('Three');
  await at('Sure?');
  await press('Remove');
  // Two and Three are both gone by now, which leaves One as the last row.
  await at('One');
});

it('comes back to what opened a window that stays in its place, also when that was drawn anew', async () => {
  await press('Menu');
  // This window has no title, so its first control is expected.
  await at('Done');
  await press('Done');
  await expect.poll(focused).toBe('Menu');
});

it('leaves the keyboard away that was put away for what shows in its place', async () => {
  await page.getByRole('textbox', { name: 'Words' }).click();
  await at('Words');
  await press('Faces');
  await expect.element(page.getByText('A smile')).toBeVisible();
  // That nothing takes the focus can't be polled for: the check would pass at once. The wait gives
  // a late move of the focus time to happen.
  await new Promise((done) => setTimeout(done, 50));
  expect(focused()).toBeNull();
});

it('stays with a control that gets another name and place by its own press', async () => {
  router.push('/call' as Href);
  await page.getByRole('switch', { name: 'Turn on' }).click();
  // The name has changed along with the element, so finding the old switch again by its label
  // would not be enough.
  await expect.poll(focused).toBe('Turn off');
});
