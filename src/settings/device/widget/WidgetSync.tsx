import { lazy, Suspense, useState } from 'react';
import { findWidget } from '@/platform/widget';

const Keeper = lazy(async () => ({ default: (await import('./WidgetKeeper')).WidgetKeeper }));

/** Keeps the widget on the phone's home screen up to date. Where there is none, as in a browser, nothing is read for it. */
export function WidgetSync() {
  const [widget] = useState(findWidget);
  if (!widget) return null;
  return (
    <Suspense>
      <Keeper widget={widget} />
    </Suspense>
  );
}
