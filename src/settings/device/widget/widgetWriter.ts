import { report, reported } from '@/backend/client/report';
import { storage } from '@/platform/kept/storage';
import type { Widget } from '@/platform/background/widget';
import { createTurns } from '@/turns';
import type { WidgetSnapshot } from './snapshot';

/** There from before the widget is cleared until it shows nothing or something newer, also after a start of the app. */
const UNCLEARED = 'velmora.widget.uncleared';

export type WidgetWriter = ReturnType<typeof createWidgetWriter>;

/** Tells the widget what to show, one thing after the other. Nothing here fails its caller. */
export function createWidgetWriter(widget: Widget) {
  const inTurn = createTurns();
  let shown: string | null = null;

  async function clear() {
    shown = null;
    await storage.write(UNCLEARED, '1').catch(reported('widget.note'));
    await widget.clear();
    await storage.remove(UNCLEARED);
  }
  const clearWidgets = () => void inTurn(clear).catch(reported('widget.clear'));

  return {
    clearWidgets,

    /** Two equal snapshots in a row are written once. */
    writeWidgets(snapshot: WidgetSnapshot) {
      const text = JSON.stringify(snapshot);
      void inTurn(async () => {
        if (text === shown) return;
        shown = text;
        try {
          await widget.write(text);
          await storage.remove(UNCLEARED);
        } catch (error) {
          shown = null;
          report(error, 'widget.write');
        }
      });
    },

    /** Clears what an earlier start of the app could not: it may show somebody who has left the phone since. */
    clearLeft() {
      void inTurn(async () => {
        if ((await storage.read(UNCLEARED)) !== null) await clear();
      }).catch(reported('widget.clear'));
    },
  };
}
