/*
 * Renders one text field that moves between two draft keys and checks that each key keeps its own
 * text. The field stays mounted, so `useDraft` must swap its draft when the key changes.
 */
import { useState } from 'react';
import { Pressable, Text, TextInput } from 'react-native';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { setOwner } from '@/backend/data/owner';
import { show } from '@/testing/stage';
import { useDraft } from './drafts';

function Composer() {
  const [room, setRoom] = useState('home');
  const [text, setText] = useDraft(`thread:${room}`);
  return (
    <>
      <TextInput accessibilityLabel={`Message to ${room}`} value={text} onChangeText={setText} />
      <Pressable role="button" onPress={() => setRoom(room === 'home' ? 'work' : 'home')}>
        <Text>Other room</Text>
      </Pressable>
    </>
  );
}

it('has a text of its own for each room, however quickly the user changes between them', async () => {
  setOwner('noor');
  const release = show(<Composer />);
  const message = (room: string) => page.getByRole('textbox', { name: `Message to ${room}` });
  const change = () => page.getByRole('button', { name: 'Other room' }).click();
  await message('home').fill('Dinner?');
  // When this click comes within 400 ms of the typing, the save timer has not run yet. Leaving the
  // old draft runs the cleanup of `start`, which saves at once, so 'Dinner?' is still found below.
  await change();
  await expect.element(message('work')).toHaveValue('');
  await message('work').fill('Late');
  await change();
  await expect.element(message('home')).toHaveValue('Dinner?');
  await change();
  await expect.element(message('work')).toHaveValue('Late');
  release();
});
