import { useEffect, useState } from 'react';
import { openAccountStorage } from '@/backend/data/accountStorage';
import { adoptsUntagged } from '@/backend/data/owner';
import { packDraft, unpackDraft } from '@/backend/models/owner';
import { createStore, useStore } from '@/store';
import { createTurns } from '@/turns';

const SAVE_AFTER_MS = 400;

const keyOf = (key: string) => `velmora.draft.${key}`;

/** A field that opens anew finds what was written when it closed, and no late write brings back what was cleared. */
const inTurn = createTurns();

/** What the user had begun to write; nothing when there is none. Never fails. */
export function readDraft(key: string): Promise<string> {
  const { userId, read } = openAccountStorage();
  return inTurn(() => read(keyOf(key)))
    .then((stored) => unpackDraft(stored, userId, adoptsUntagged()))
    .catch(() => '');
}

/** Keeps a text for later, or forgets it when it says nothing. Never fails. */
export function writeDraft(key: string, text: string): Promise<void> {
  const { userId, write, remove } = openAccountStorage();
  const keep = () => (userId && text.trim() ? write(keyOf(key), packDraft(userId, text)) : remove(keyOf(key)));
  return inTurn(keep).catch(() => {});
}

/** The text of one field. */
export function createDraft(key: string | null | undefined) {
  const text = createStore('');
  let isTouched = false;
  let pending: ReturnType<typeof setTimeout> | undefined;

  function save() {
    clearTimeout(pending);
    pending = undefined;
    if (key) void writeDraft(key, text.get());
  }

  function show(next: string) {
    isTouched = true;
    text.set(next);
  }

  return {
    key,
    text,
    set(next: string) {
      show(next);
      clearTimeout(pending);
      pending = setTimeout(save, SAVE_AFTER_MS);
    },
    clear() {
      show('');
      save();
    },
    start() {
      if (key) void readDraft(key).then((stored) => isTouched || text.set(stored));
      return () => {
        if (pending !== undefined) save();
      };
    },
  };
}

/**
 * A text that outlives its field and the app: `[text, set, clear]`. Each key has its own; without one, nothing is kept.
 */
export function useDraft(key: string | null | undefined) {
  const [draft, setDraft] = useState(() => createDraft(key));
  if (draft.key !== key) setDraft(createDraft(key));
  useEffect(() => draft.start(), [draft]);
  return [useStore(draft.text), draft.set, draft.clear] as const;
}
