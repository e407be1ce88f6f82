/*
 * Lets a generated sound file play in the real file player in a browser, drags the slider that the
 * browser draws, and checks that the other phone of a pretend evening follows. Ada's room hands
 * its events and its player slot to the component, while Noor's phone has a pretend player whose
 * place can be asked. Both rooms have to be ready before playing starts, and the film has to be
 * running before the drag.
 */
import { View } from 'react-native';
import { expect, it, onTestFinished } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { silence } from '@/testing/silence';
import { show } from '@/testing/stage';
import { fakeEvening, film } from '../room/evening.fake';
import { FilePlayer } from './FilePlayer';

it('brings all to where somebody drags the slider of the player itself', async () => {
  const world = fakeEvening({ random: () => 0.5, player: { duration: 600 } });
  const [ada, noor] = [world.phone('Ada'), world.phone('Noor')];
  const url = URL.createObjectURL(new Blob([silence(600)], { type: 'audio/wav' }));
  ada.room.pick(film('Up'), true);
  ada.takeAway();
  const release = show(
    <View style={{ width: 360, height: 200 }}>
      <FilePlayer ref={ada.room.takePlayer} url={url} start={0} events={ada.room.playerEvents} />
    </View>,
  );
  onTestFinished(() => {
    for (const phone of [ada, noor]) phone.leave();
    release();
    URL.revokeObjectURL(url);
  });
  await expect.poll(() => [ada, noor].map(({ room }) => room.ready.get())).toEqual([true, true]);
  ada.room.toggle();
  await expect.poll(() => noor.player()?.at()).toBeGreaterThan(2);

  const video = page.getByLabelText('The video');
  // where a browser's own controls have their slider
  const slider = { y: 173 };
  await userEvent.dragAndDrop(video, video, {
    sourcePosition: { x: 145, ...slider },
    targetPosition: { x: 220, ...slider },
    steps: 10,
  });
  // Playing on from a few seconds wouldn't get here while the poll waits, so only the jump itself
  // can pass.
  await expect.poll(() => noor.player()?.at()).toBeGreaterThan(200);
  await expect.poll(() => Math.abs((noor.player()?.at() ?? 0) - ada.room.position.get())).toBeLessThan(2);
  await expect.poll(() => [ada, noor].map(({ room }) => room.playing.get())).toEqual([true, true]);
  // whoever drags slowly pauses it meanwhile
  const told = world.said.flatMap(({ kind }) => (/^(play|pause|seek)$/.test(kind) ? [kind] : []));
  // Every pause has to be followed by a play, with or without skips between: "play,seek" and
  // "play,pause,seek,play" pass, "play,pause" doesn't.
  expect(told.join()).toMatch(/^play(,seek|,pause(,seek)*,play)+$/);
});
