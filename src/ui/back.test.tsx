/*
 * Plays the back button through a stack of three screens: pages that draw their own button, panels
 * that close on a press, and a host that gathers both. Escape plays the phone's button, and the
 * layout takes the top screen away when nobody keeps the press. Each test builds the app anew with
 * `showApp`, whose release runs after the test.
 */
import { Stack, router } from 'expo-router';
import { useState } from 'react';
import { Button, Text, TextInput, View } from 'react-native';
import { afterEach, expect, it } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { showRoutes } from '@/testing/stage';
import { BackChain, BackTarget, useBack, useBackChain, useChainedBack, useHardwareBack, useUnkeptBack } from './back';

/**
 * Does nothing at first, so that `afterEach` can call it even if a test stops before `showApp`.
 */
let release = () => {};
afterEach(() => release());

const reads = (words: string) => expect.element(page.getByText(words, { exact: true })).toBeVisible();
const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
const pressBack = () => userEvent.keyboard('{Escape}');

function Layout() {
  useUnkeptBack();
  return <Stack screenOptions={{ headerShown: false, animation: 'none' }} />;
}

/** The back button of a page, as every kit draws it. */
function Bar({ name }: { name: string }) {
  const { show, go } = useBack();
  return (
    <View>
      <Text>{name}</Text>
      {show && <Button title={`Back from ${name}`} onPress={go} />}
      {/* Two presses before anything is drawn again. */}
      {show && <Button title={`Hurry from ${name}`} onPress={() => [go(), go()]} />}
    </View>
  );
}

/** Something that stays open until a press of the back button closes it. */
function Panel({ name }: { name: string }) {
  const [open, setOpen] = useState(false);
  // Opening or closing the panel makes a new handler, which leaves the chain and joins again at
  // its end. So the panel opened last is asked before the others. A closed one answers false, and
  // the press goes on to the next.
  useChainedBack(() => {
    setOpen(false);
    return open;
  });
  return <Button title={open ? `${name} is open` : `Open ${name}`} onPress={() => setOpen(true)} />;
}

function Host() {
  const { chain, inner } = useBackChain();
  const [exits, setExits] = useState(0);
  // Counts an exit only if `inner` found nothing to close. The page's button and the phone's both
  // come through here.
  const back = () => void (inner() || setExits(exits + 1));
  // Answers true even after an exit, which keeps the press from the layout's own way back.
  useHardwareBack(() => {
    back();
    return true;
  });
  return (
    <BackChain value={chain}>
      <BackTarget value={back}>
        <Bar name="host" />
        <Text>{`${exits} exits`}</Text>
        <Panel name="menu" />
        <Panel name="picker" />
        <Button title="Further" onPress={() => router.push('/third')} />
      </BackTarget>
    </BackChain>
  );
}

const plain = (name: string, next: string) =>
  function Plain() {
    return (
      <>
        <Bar name={name} />
        <Panel name={`panel of ${name}`} />
        <TextInput aria-label="Words" />
        <Button title="Next" onPress={() => router.push(next)} />
      </>
    );
  };

const showApp = (first = plain('first', '/second')) =>
  (release = showRoutes({
    './_layout.tsx': Layout,
    './index.tsx': first,
    './second.tsx': plain('second', '/third'),
    './third.tsx': plain('third', '/'),
  }));

it('offers a way back only where there is one, and leaves one screen however fast it is pressed', async () => {
  showApp();
  await reads('first');
  expect(page.getByText('Back from first').query()).toBeNull();
  await press('Next');
  await reads('second');
  await press('Next');
  // The first of the two calls leaves the third screen. The second finds it out of focus and does
  // nothing, or the app would land on the first screen.
  await press('Hurry from third');
  await reads('second');
  await press('Back from second');
  await reads('first');
});

it('closes the newest thing that is open, and leaves the host when nothing is', async () => {
  showApp(Host);
  await press('Open menu');
  await press('Open picker');
  await pressBack();
  await reads('Open picker');
  await reads('menu is open');
  await press('Back from host');
  await reads('Open menu');
  await reads('0 exits');
  await pressBack();
  await reads('1 exits');
  await press('Back from host');
  await expect.element(page.getByText('2 exits')).toBeVisible();
});

it('asks nothing of a screen in the background', async () => {
  showApp(Host);
  await press('Open menu');
  await press('Further');
  await reads('third');
  // The host's listeners left with its focus. The third screen has only a closed panel, so nobody
  // keeps the press and the layout goes back.
  await pressBack();
  await expect.element(page.getByText('menu is open')).toBeVisible();
  await reads('0 exits');
  await pressBack();
  await reads('Open menu');
});

it('closes a panel without a host, then ends the typing, then leaves the screen', async () => {
  showApp();
  await press('Next');
  await press('Open panel of second');
  // The first screen is still mounted under the second and has the same field, so the last one is
  // meant.
  await page.getByLabelText('Words').last().click();
  await pressBack();
  await reads('Open panel of second');
  expect(document.activeElement?.tagName).toBe('INPUT');
  await pressBack();
  await reads('second');
  expect(document.activeElement?.tagName).not.toBe('INPUT');
  await pressBack();
  await reads('first');
});
