import { useState } from 'react';
import { findWidget, type Widget } from '@/platform/background/widget';
import { useLoaded } from '@/ui/parts/useLoaded';

const load = async () => ({ default: (await import('./WidgetKeeper')).WidgetKeeper });
const Keeper = (props: { widget: Widget }) => useLoaded(load, true, props);

/** Keeps the widget on the phone's home screen up to date. Where there is none, as in a browser, nothing is read for it. */
export function WidgetSync() {
  const [widget] = useState(findWidget);
  return widget && <Keeper widget={widget} />;
}
