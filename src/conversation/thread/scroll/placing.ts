import type { LayoutChangeEvent } from 'react-native';
import { createStore } from '@/store';
import type { DrawnList } from './drawnList';
import type { ScrollMove } from './threadScroll';

const TO_END: ScrollMove = { do: 'toEnd', animated: false };

/**
 * Shows the list only where it should stand: when the chat opens, and when it comes back from behind another page, for which
 * a browser takes its size away. Its rows are then measured anew, out of sight.
 */
export function createPlacing(list: DrawnList, move: (where: ScrollMove) => Promise<void>, onResized: () => void) {
  const isPlaced = createStore(false);
  let isLaidOut = false;
  let firstMove = TO_END;
  let wayBack = TO_END;
  /** Another page lies over the chat, or did, and the list has not gone back yet. */
  let isCovered = false;

  /** Once the last rows have been measured, and the list has followed them to where they end. */
  function showAtRest(before = Number.NaN) {
    requestAnimationFrame(() => {
      const { offset, content } = list.metrics();
      if (offset + content === before) isPlaced.set(true);
      else showAtRest(offset + content);
    });
  }

  async function goBack() {
    while (list.isFlat()) await new Promise(requestAnimationFrame);
    await move(wayBack);
    isCovered = false;
    showAtRest();
  }

  return {
    isPlaced,
    isCovered: () => isCovered,
    /** Moves the list, at the first chance. */
    go(where: ScrollMove) {
      if (isLaidOut) void move(where);
      else firstMove = where;
    },
    /** Notes what can be seen now, to lead back to it. */
    noteWay(followsEnd: boolean) {
      const top = followsEnd ? undefined : list.fromTop();
      if (!top) wayBack = TO_END;
      else {
        const below = top.y - list.metrics().offset;
        wayBack = { do: 'toMessage', id: top.id, below, animated: false, flash: false };
      }
    },
    /** For the list itself. */
    props: {
      onLoad() {
        isLaidOut = true;
        void move(firstMove).then(() => showAtRest());
      },
      onLayout({ nativeEvent: { layout } }: LayoutChangeEvent) {
        if (isLaidOut && layout.height === 0) {
          isCovered = true;
          isPlaced.set(false);
        } else if (isCovered) {
          void goBack();
        } else {
          onResized();
        }
      },
    },
  };
}
