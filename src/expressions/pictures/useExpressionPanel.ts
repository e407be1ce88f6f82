import { useEffect, useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { keyboard } from '@/platform/keys/keyboard';
import { useChainedBack } from '@/ui/back';
import { followPanelHeight } from './panelHeight';

/** A change to the text that is being written. Each has a number of its own, for the same emoji can be picked twice. */
type TextEdit = { n: number } & ({ insert: string } | { backspace: true });

/** Closed for a keyboard, it holds its place until that has come. Without one it leaves by itself. */
type Phase = 'closed' | 'open' | 'yielding' | 'leaving';

/** Whether a thread's panel of emoji, stickers and GIFs is open, and what it does to the text being written. */
export function useExpressionPanel(active = true) {
  const [phase, setPhase] = useState<Phase>('closed');
  const { bottom: bar } = useSafeAreaInsets();
  const [edit, setEdit] = useState<TextEdit | null>(null);
  const isSearching = useRef(false);
  const leaveAs = (next: Phase) => setPhase((now) => (now === 'open' ? next : now));
  const close = () => leaveAs('leaving');
  const open = phase === 'open' && active;
  if (phase !== 'closed' && !active) setPhase('closed');

  useEffect(() => followPanelHeight(bar), [bar]);
  useEffect(() => {
    if (!open) return;
    isSearching.current = false;
    Keyboard.dismiss(); // only now, when the panel is there to be uncovered
    return keyboard.onTyping(() => isSearching.current || leaveAs('yielding'));
  }, [open]);
  useEffect(() => {
    if (phase !== 'yielding') return;
    const release = keyboard.onHeight(() => setPhase('closed'));
    const waiting = setTimeout(() => setPhase(keyboard.isShown() ? 'closed' : 'leaving'), keyboard.comesWithin);
    return () => {
      release();
      clearTimeout(waiting);
    };
  }, [phase]);
  useChainedBack(() => {
    if (open) close();
    return open;
  });

  function toggle() {
    if (open) return leaveAs('yielding'); // the message has the focus now
    setPhase('open');
  }

  return {
    open,
    /** Also while it makes way. */
    shown: phase !== 'closed' && active,
    close,
    composer: { open, toggle, edit },
    panel: {
      leaving: phase === 'leaving',
      onLeft: () => setPhase((now) => (now === 'leaving' ? 'closed' : now)),
      onEmoji: (emoji: string) => setEdit((last) => ({ n: (last?.n ?? 0) + 1, insert: emoji })),
      onBackspace: () => setEdit((last) => ({ n: (last?.n ?? 0) + 1, backspace: true })),
      onSearching: (on: boolean) => void (isSearching.current = on),
    },
  };
}
