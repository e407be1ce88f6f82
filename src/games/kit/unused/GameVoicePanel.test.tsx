/*
 * Drives the voice panel in a browser with real mouse and key events. The wrapper keeps only the
 * microphone's state and runs each gesture through micGesture, the model's own function; the rest
 * of the voice is fixed as live, with one person there.
 */
import { useState } from 'react';
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { type MicEvent, MIC_IDLE, micGesture } from '@/games/sessions/model/gameVoice';
import { show } from '@/testing/stage';
import { GameVoicePanel } from './GameVoicePanel';

const nothing = () => {};

function Panel() {
  const [mic, setMic] = useState(MIC_IDLE);
  const voice = {
    status: 'live' as const,
    people: ['Noor'],
    heard: [],
    talking: [],
    mic,
    line: null,
    settings: false,
    join: nothing,
    leave: nothing,
    openSettings: nothing,
    // The updater form works from the latest state, so gestures that arrive before the next render
    // still build on each other.
    gesture: (event: MicEvent) => setMic((state) => micGesture(state, event)),
  };
  return <GameVoicePanel voice={voice} nameOf={(id) => id} colourOf={() => '#FFFFFF'} />;
}

it('opens the microphone as long as a finger holds it, and by key with one press', async () => {
  const release = show(<Panel />);
  const off = page.getByRole('button', { name: 'Mic off' });
  const on = page.getByRole('button', { name: 'Mic on' });
  await expect.element(off).toBeVisible();
  // The press is tried again until the button reads "Mic on". From then on query finds no "Mic
  // off", so no second press is sent.
  await vi.waitFor(() => {
    // What is drawn may not follow fingers yet.
    off.query()?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, buttons: 1 }));
    expect(on.query()).not.toBeNull();
  });
  // The mouse comes up over the body and not over the button, which still has to end the hold.
  document.body.dispatchEvent(new MouseEvent('mouseup', { bubbles: true }));
  await expect.element(off).toBeVisible();
  (off.element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(on).toBeVisible();
  release();
});
