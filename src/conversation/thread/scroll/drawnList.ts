import type { FlashListRef } from '@shopify/flash-list';
import { followScroll } from '@/platform/screen/scrollPlace';
import type { ScrollMetrics } from '../following';
import type { Line } from '../lines/threadLines';
import { END_SLACK } from './threadScroll';

/** Where a row stands in the list. */
type RowPlace = { id: string; y: number; height: number };

export type DrawnList = ReturnType<typeof createDrawnList>;

/** A chat's list as it is drawn: how far it has been moved, where its rows stand, and what moves it. */
export function createDrawnList(onMoved: (byUser: boolean) => void) {
  const ref = { current: null as FlashListRef<Line> | null };
  let metrics: ScrollMetrics = { offset: 0, viewport: 0, content: 0, slack: END_SLACK };
  const follow = followScroll(({ contentOffset, contentSize, layoutMeasurement }, byUser) => {
    metrics = { ...metrics, offset: contentOffset.y, viewport: layoutMeasurement.height, content: contentSize.height };
    onMoved(byUser);
  });

  function placeAt(index: number): RowPlace | undefined {
    const row = ref.current?.props.data?.[index];
    const layout = row && ref.current?.getLayout(index);
    return layout && { id: row.key, y: layout.y + (ref.current?.getFirstItemOffset() ?? 0), height: layout.height };
  }

  return {
    /** For the list itself. */
    props: { ...follow.props, ref },
    metrics: () => metrics,
    /** Where those of the rows stand that the list holds. */
    placesOf(ids: readonly string[]): Map<string, RowPlace> {
      const wanted = new Set(ids);
      const places = new Map<string, RowPlace>();
      if (ids.length === 0) return places;
      ref.current?.props.data?.forEach(({ key }, index) => {
        const place = wanted.has(key) ? placeAt(index) : undefined;
        if (place) places.set(key, place);
      });
      return places;
    },
    /** The row that the upper edge cuts, or the one so many under it. */
    fromTop: (below = 0) => placeAt((ref.current?.computeVisibleIndices().startIndex ?? -1) + below),
    /** Behind another page it has no height. */
    isFlat: () => ref.current?.getWindowSize().height === 0,
    indexOf: (id: string) => ref.current?.props.data?.findIndex(({ key }) => key === id) ?? -1,

    async toEnd(animated: boolean) {
      follow.takeOver();
      // The list's own way measures all that lies between first, so what only follows would come late.
      const view = animated ? ref.current : ref.current?.getNativeScrollRef();
      await view?.scrollToEnd({ animated });
    },
    async toRow(index: number, below: number, animated: boolean) {
      follow.takeOver();
      await ref.current?.scrollToIndex({ index, viewOffset: -below, animated });
    },
    toOffset(offset: number, animated: boolean) {
      follow.takeOver();
      ref.current?.scrollToOffset({ offset, animated });
    },
  };
}
