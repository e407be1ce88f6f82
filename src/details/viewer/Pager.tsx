import { type ReactElement, useState } from 'react';
import { FlatList, View } from 'react-native';
import type { ViewerItem } from '@/conversation/attach/viewerHandoff';
import { usePaging } from '@/platform/screen/paging';

type Props = {
  items: readonly ViewerItem[];
  /** The page to begin with. */
  start: number;
  /** Of a page. Another width wants another pager: a list keeps its place in dp. */
  width: number;
  /** Hears of every page that comes to rest. */
  onRest: (index: number) => void;
  /** Draws a page. An enlarged photo says so, for then a finger moves it and turns no page. */
  children: (item: ViewerItem, onZoom: (on: boolean) => void) => ReactElement;
};

/** Pages to swipe through, of which only those near the one in front exist. */
export function Pager({ items, start, width, onRest, children }: Props) {
  const [first] = useState(start);
  const [isZoomed, setZoomed] = useState(false);
  const paging = usePaging((offset) => onRest(Math.round(offset / Math.max(1, width))));
  return (
    <FlatList
      {...paging.list}
      horizontal
      scrollEnabled={!isZoomed}
      showsHorizontalScrollIndicator={false}
      data={items}
      keyExtractor={({ id }) => id}
      getItemLayout={(_, at) => ({ length: width, offset: at * width, index: at })}
      initialScrollIndex={first}
      initialNumToRender={1}
      maxToRenderPerBatch={2}
      windowSize={3}
      renderItem={({ item }) => <View style={paging.page}>{children(item, setZoomed)}</View>}
    />
  );
}
