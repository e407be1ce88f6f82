/*
 * Holds at most one offer to undo, which ends by a press, by time or by a newer offer. `show`
 * fills the store and starts the timer, the hook draws the pill from it, and the pill's button
 * calls `take`.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { motion } from '@/design/tokens/motion';
import { createStore, useStore } from '@/store';
import { UndoPill } from './UndoPill';

type Offer = { message: string; undo: () => void; at: number };

function createOffers() {
  const offer = createStore<Offer | null>(null);
  let ending: ReturnType<typeof setTimeout> | undefined;
  return {
    offer,
    /** What was offered before stands. */
    show(message: string, undo: () => void) {
      clearTimeout(ending);
      // The time becomes the pill's key, so a new offer mounts a new pill with a full ring.
      offer.set({ message, undo, at: Date.now() });
      ending = setTimeout(() => offer.set(null), motion.undoHold);
    },
    take() {
      clearTimeout(ending);
      const taken = offer.get();
      // Emptied before `undo` runs, so a second press finds nothing and an offer made inside
      // `undo` isn't wiped.
      offer.set(null);
      taken?.undo();
    },
    stop: () => clearTimeout(ending),
  };
}

/** A few words that say what was done, and for five seconds take it back. `place` is where their strip stands. */
export function useUndoToast(place: StyleProp<ViewStyle>): {
  toast: ReactNode;
  show: (message: string, undo: () => void) => void;
} {
  const [{ offer, show, take, stop }] = useState(createOffers);
  useEffect(() => stop, [stop]);
  const offered = useStore(offer);
  const toast = (
    <View style={[styles.strip, place]}>
      {offered && <UndoPill key={offered.at} message={offered.message} onUndo={take} />}
    </View>
  );
  return { toast, show };
}

/**
 * The strip spans the screen, but `box-none` lets touches beside the pill through.
 */
const styles = StyleSheet.create({
  strip: { position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'box-none' },
});
