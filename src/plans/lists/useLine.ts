import { useEffect, useRef } from 'react';
import { screenReader } from '@/platform/keys/screenReader';
import { useDraft } from '@/rooms/drafts';

/**
 * A field that empties as its line is sent: `[text, set, send]`. If the line can't be stored, it comes back, before
 * anything typed since.
 */
export function useLine(key: string, store: (line: string) => Promise<boolean>) {
  const [text, set, clear] = useDraft(key);
  const typed = useRef(text);
  useEffect(() => void (typed.current = text), [text]);
  async function send() {
    const line = text.trim();
    if (!line) return;
    clear();
    if (await store(line)) screenReader.announce(`Added: ${line}`);
    else set([line, typed.current].filter(Boolean).join(' '));
  }
  return [text, set, send] as const;
}
