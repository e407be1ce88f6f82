import { useEffect, useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import { keyboard } from '@/platform/keyboard';
import { useChainedBack } from '@/ui/back';
import { followPanelHeight } from './panelHeight';

/** A change to the text that is being written. Each has a number of its own, for the same emoji can be picked twice. */
export type TextEdit = { n: number } & ({ insert: string } | { backspace: true });

/** Whether a thread's panel of emoji, stickers and GIFs is open, and what it does to the text being written. */
export function useExpressionPanel(active = true) {
  const [isOpen, setOpen] = useState(false);
  const [edit, setEdit] = useState<TextEdit | null>(null);
  const isSearching = useRef(false);
  const close = () => setOpen(false);
  const open = isOpen && active;
  if (isOpen && !active) close();

  useEffect(followPanelHeight, []);
  useEffect(() => {
    if (!open) return;
    isSearching.current = false;
    return keyboard.onTyping(() => isSearching.current || close());
  }, [open]);
  useChainedBack(() => {
    if (open) close();
    return open;
  });

  function toggle() {
    if (!open) Keyboard.dismiss();
    setOpen(!open);
  }

  return {
    open,
    close,
    composer: { open, toggle, edit },
    panel: {
      onEmoji: (emoji: string) => setEdit((last) => ({ n: (last?.n ?? 0) + 1, insert: emoji })),
      onBackspace: () => setEdit((last) => ({ n: (last?.n ?? 0) + 1, backspace: true })),
      onSearching: (on: boolean) => void (isSearching.current = on),
    },
  };
}
