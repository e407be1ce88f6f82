/*
 * Shows the composers side by side in fixed states, such as empty, written, recording and bare.
 * All writes the text of a state as the draft under that state's name, then renders a composer
 * with the same draftKey, so the text comes in the way a kept draft does. Pressed works the
 * microphone from outside for the two states that record.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { setOwner } from '@/backend/data/owner';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { writeDraft } from '@/rooms/drafts';
import { inRoom } from '@/testing/lookPage';
import { Composer } from '../unused/Composer';
import type { ComposerProps } from './composerProps';
import { ThreadComposer } from './ThreadComposer';

const nothing = () => {};
const voice = { start: async () => true, finish: nothing };
const panel = (open: boolean) => ({ open, toggle: nothing, edit: null });
const whole = { voice, onAttach: nothing, onCamera: nothing, expressions: panel(false), bottom: 10 };
/**
 * The space at the end joins the copies: 20 times 27 characters make the long text of 540.
 */
const words = 'Shall we meet at the lake? ';

type State = Partial<ComposerProps> & { text?: string; mic?: 'held' | 'locked' };

const states: Record<string, State> = {
  empty: whole,
  panel: { ...whole, expressions: panel(true) },
  written: { ...whole, text: words },
  long: { ...whole, text: words.repeat(20) },
  held: { ...whole, mic: 'held' },
  locked: { ...whole, mic: 'locked' },
  bare: { bottom: 10 },
};

export const ThreadComposers = () => <AllThreadComposers />;
export const ThreadComposersOfARoom = () => inRoom(AllThreadComposers);
ThreadComposersOfARoom.closeInks = /^#2f5fa8 on #dbd4d5$/; // the accent on the room's grey
/**
 * The state without voice, bare, gets a second composer whose microphone calls onMic. Its draftKey
 * is its own, so the two don't share a draft.
 */
export const Composers = () => (
  <All>
    {(props) => (
      <>
        <Composer {...props} />
        {!props.voice && <Composer {...props} emoji onMic={nothing} draftKey="mic" />}
      </>
    )}
  </All>
);

const AllThreadComposers = () => (
  <All>{(props) => <ThreadComposer {...props} placeholder="Message the Sunday walkers of the northern lakes" />}</All>
);

function All({ children }: { children: (props: ComposerProps) => ReactNode }) {
  // Composers wait for this, or one could start before its draft is written. A state without a
  // text writes an empty one over whatever its key held.
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    setOwner('noor');
    const written = Object.entries(states).map(([key, { text = '' }]) => writeDraft(key, text));
    void Promise.all(written).then(() => setReady(true));
  }, []);
  return (
    <View style={[styles.page, { backgroundColor: useDev2().page }]}>
      {isReady &&
        Object.entries(states).map(([key, { text: _text, mic, ...props }]) => (
          <Pressed key={key} mic={mic}>
            {children({ ...props, draftKey: key, onSend: () => true, onTyping: nothing })}
          </Pressed>
        ))}
    </View>
  );
}

/** Holds the microphone in it, or starts it for good. */
function Pressed({ mic, children }: Pick<State, 'mic'> & { children: ReactNode }) {
  // State and not a ref, so that the effect runs again once the element is there.
  const [view, setView] = useState<View | null>(null);
  useEffect(() => {
    const page = view as unknown as HTMLElement | null;
    const button = page?.querySelector<HTMLElement>('[aria-label="Record a voice note"]');
    if (mic === 'locked') button?.click();
    // No mouseup follows, so the button stays held for as long as the page is looked at.
    if (mic === 'held') button?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, buttons: 1 }));
  }, [view, mic]);
  return <View ref={setView}>{children}</View>;
}

const styles = StyleSheet.create({ page: { flex: 1, justifyContent: 'flex-end', gap: 20 } });
