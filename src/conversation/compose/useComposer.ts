import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { dropLast } from '@/expressions/emojiSequences';
import { createDraft } from '@/rooms/drafts';
import { goOnTyping } from '@/platform/keys/keyboard';
import { useStore } from '@/store';
import type { ComposerProps } from './composerProps';
import { createRecording } from './recording';

/** As many characters as the server takes. */
const LONGEST_TEXT = 20_000;

type Options = ComposerProps & { onMic?: () => void };

/** What composers do, however they look: they keep a text until it is sent, and record. */
export function useComposer({ onSend, onTyping, draftKey, active = true, expressions, ...options }: Options) {
  const { voice, onMic, onCamera, emoji, focusKey = 0 } = options;
  const input = useRef<TextInput>(null);
  const [recording] = useState(createRecording);
  const [draft, setDraft] = useState(() => createDraft(draftKey));
  if (draft.key !== draftKey) setDraft(createDraft(draftKey));
  const text = useStore(draft.text);
  const gesture = useStore(recording.gesture);
  const notice = useStore(recording.notice);

  useEffect(() => draft.start(), [draft]);
  useEffect(() => recording.through(voice), [recording, voice]);
  useEffect(() => recording.cancel, [recording, active]);
  useEffect(() => recording.stop, [recording]);

  const focus = () => input.current?.focus();
  useNews(focusKey, focus);
  useNews(expressions?.edit?.n ?? 0, () => {
    const edit = expressions?.edit;
    const written = draft.text.get();
    const next = edit && ('insert' in edit ? written + edit.insert : dropLast(written));
    if (next != null && next.length <= LONGEST_TEXT) write(next);
  });

  function write(next: string) {
    draft.set(next);
    onTyping(next);
  }

  /** Asks the draft, not what was drawn of it: a second press can come before the next drawing. */
  function send() {
    if (recording.gesture.get() === 'locked') return recording.send();
    const words = draft.text.get().trim();
    if (!words || words.length > LONGEST_TEXT) return focus();
    if (!onSend(words)) return;
    draft.clear();
    onTyping('');
    goOnTyping(input.current);
  }

  function switchKeyboard() {
    if (!expressions || expressions.open) focus();
    expressions?.toggle();
  }

  const excess = text.length > LONGEST_TEXT ? text.trim().length - LONGEST_TEXT : 0;
  const canRecord = Boolean(voice ?? onMic);
  return {
    field: { input, text, write, send, isHidden: gesture !== 'idle' },
    recording,
    gesture,
    hint: notice ?? (gesture === 'holding' ? 'Recording. Let go to send.' : tooLong(excess)),
    /** Otherwise the microphone stands there. */
    showsSend: gesture === 'locked' || (gesture === 'idle' && (!canRecord || text.trim() !== '')),
    /** The hint beside a held microphone needs the room. */
    showsExpressions: Boolean(expressions ?? emoji) && gesture !== 'holding',
    showsCamera: Boolean(onCamera) && gesture === 'idle' && text === '',
    send,
    switchKeyboard,
  };
}

/** Nothing of a long text is cut off: its writer decides what goes, or sends it in two. */
function tooLong(excess: number): string | null {
  if (excess <= 0) return null;
  return `Too long to send by ${excess.toLocaleString('en')} character${excess === 1 ? '' : 's'}.`;
}

/** Acts on each new number but 0. The one that was there before the component is none. */
function useNews(n: number, act: () => void) {
  const last = useRef(n);
  const tell = useEffectEvent(act);
  useEffect(() => {
    if (n === last.current) return;
    last.current = n;
    if (n !== 0) tell();
  }, [n]);
}
