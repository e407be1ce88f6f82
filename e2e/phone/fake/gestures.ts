/*
 * Keeps two registries, gesture handlers by tag and event followers by id, which meet only through
 * the view number they both carry. The app realm fills them through the native modules, and `drag`
 * reads them: for each pan handler on a given view it plays a whole gesture, which `tell` passes
 * to the followers of that view. Their worklets are opened and run in the `ui` realm.
 * `installTurboModule` has to run before the app can register followers through
 * `__reanimatedModuleProxy`.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { nativeObject } from './nativeObject';
import type { Parcel } from './parcel';
import type { Realm } from './realm';
import type { Tasks } from './tasks';

/** What a finger does to a gesture, in the numbers of react-native-gesture-handler. */
const [UNDETERMINED, BEGAN, ACTIVE, END] = [0, 2, 4, 5];

type Follower = { worklet: Parcel; event: string; view: number };

export type Gestures = ReturnType<typeof createGestures>;

/**
 * The native halves of react-native-gesture-handler and react-native-reanimated: hand a finger's moves to the worklets
 * that follow them. How things look meanwhile is nobody's concern here.
 */
export function createGestures(app: Realm, ui: Realm, { run }: Tasks) {
  const handlers = new Map<number, { kind: string; view?: number }>();
  const followers = new Map<number, Follower>();
  let last = 0;

  // The filtered list is a copy, so a worklet that adds or removes followers while it runs doesn't
  // disturb this loop. View 7 with `onGestureHandlerEvent` gives the name
  // `7onGestureHandlerEvent`.
  function tell(view: number, event: string, body: object) {
    const concerned = [...followers.values()].filter((follower) => follower.view === view && follower.event === event);
    for (const { worklet } of concerned) {
      const follow = worklet.open(ui) as (at: number, event: unknown) => void;
      run(() => follow(performance.now(), ui.own({ ...body, eventName: `${view}${event}` })));
    }
  }

  /** Drags over these views, and answers whether one of them follows. */
  async function drag(views: Set<number>, points: number) {
    let isFollowed = false;
    for (const [handlerTag, { kind, view }] of handlers) {
      // A handler has no view between its creation and its attachment.
      if (kind !== 'PanGestureHandler' || view === undefined || !views.has(view)) continue;
      isFollowed = true;
      const move = (event: string, oldState: number, state: number, part: number) => {
        // The distance counts from the start of the drag, not from the last move: 200 points
        // arrive as 50, 100, 150 and 200.
        const translation = { translationX: 0, translationY: points * part, velocityX: 0, velocityY: 0 };
        tell(view, event, { handlerTag, numberOfPointers: 1, state, oldState, ...translation });
      };
      move('onGestureHandlerStateChange', UNDETERMINED, BEGAN, 0);
      move('onGestureHandlerStateChange', BEGAN, ACTIVE, 0);
      for (const part of [0.25, 0.5, 0.75, 1]) {
        move('onGestureHandlerEvent', ACTIVE, ACTIVE, part);
        await wait(16);
      }
      // Repeats the full distance, so that a worklet which reads it on release finds where the
      // finger ended.
      move('onGestureHandlerStateChange', ACTIVE, END, 1);
    }
    return isFollowed;
  }

  const reanimated = nativeObject({
    registerEventHandler(worklet: Parcel, event: string, view: number) {
      followers.set(++last, { worklet, event, view });
      return last;
    },
    unregisterEventHandler: (id: number) => void followers.delete(id),
  });

  const modules = {
    ReanimatedModule: {
      installTurboModule() {
        const place = ui.own({ x: 0, y: 0, width: 412, height: 915, pageX: 0, pageY: 0 }); // of every view
        const _getAnimationTimestamp = () => performance.now();
        Object.assign(ui.global, { _updateProps() {}, _measure: () => place, _getAnimationTimestamp });
        Object.assign(app.global, { __reanimatedModuleProxy: reanimated });
        return true;
      },
    },
    RNGestureHandlerModule: {
      createGestureHandler: (kind: string, id: number) => void handlers.set(id, { kind }),
      // Changes the stored entry in place. For an unknown id the view lands on a throwaway object
      // and nothing is registered.
      attachGestureHandler: (id: number, view: number) => void Object.assign(handlers.get(id) ?? {}, { view }),
    },
  };
  return { drag, modules };
}
