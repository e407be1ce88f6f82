import { hostObject, nativeObject } from './nativeObject';
import type { Realm } from './realm';
import type { Tasks } from './tasks';

/** The size of the screen, in the app's units. */
export const WINDOW = { width: 411, height: 914, scale: 2.625, fontScale: 1 };
export const INSETS = { top: 24, right: 0, bottom: 16, left: 0 };

/** What some views tell by themselves as soon as they stand. */
const FIRST_EVENTS: Record<string, Record<string, object>> = {
  RNCSafeAreaProvider: { topInsetsChange: { insets: INSETS, frame: { x: 0, y: 0, ...WINDOW } } },
  RNSVGImage: { topLoad: { source: { width: 96, height: 96 } } },
};

export type View = {
  tag: number;
  type: string;
  props: Record<string, unknown>;
  children: View[];
  /** By which the app knows it. */
  handle: object;
};

/** The native half of React's renderer: holds the views that the app draws, and tells the app what happens to them. */
export function createScreen({ run, later }: Tasks, own: Realm['own']) {
  let outermost: View[] = [];
  /** The tags of those that know where they lie. */
  const placed = new Set<number>();
  let drawnAt = 0;
  let tellApp = (_handle: object, _event: string, _body: unknown) => {};

  const send = (view: View, event: string, body: object = {}) =>
    run(() => tellApp(view.handle, event, own({ ...body, target: view.tag })));

  /** Every view lies at the top and is as wide as the screen: touches only ask whether they are inside. */
  const boxOf = ({ type }: View) => ({ x: 0, y: 0, width: WINDOW.width, height: type === 'RCTText' ? 24 : 200 });

  function layOut() {
    for (const view of within(outermost, ({ children }) => children)) {
      if (placed.has(view.tag)) continue;
      placed.add(view.tag);
      for (const [event, body] of Object.entries(FIRST_EVENTS[view.type] ?? {})) send(view, event, body);
      if (view.props.onLayout) send(view, 'topLayout', { layout: boxOf(view) });
    }
  }

  /** What can be seen of a view's children. Of a stack of screens that is the uppermost. */
  function inFront({ type, children }: View) {
    const shown = children.filter(({ props }) => props.display !== 'none' && props.activityState !== 0);
    const screens = shown.filter((child) => /^RNS.*Screen$/.test(child.type));
    return type === 'RNSScreenStack' && screens.length > 0 ? screens.slice(-1) : shown;
  }

  const changed = (view: View, props: View['props']) => hostObject({ ...view, props: { ...view.props, ...props } });
  const renderer = nativeObject({
    createNode: (tag: number, type: string, _root: number, props: View['props'] | null, handle: object) =>
      hostObject({ tag, type, props: props ?? {}, handle, children: [] }),
    cloneNodeWithNewProps: changed,
    cloneNodeWithNewChildren: (view: View) => hostObject({ ...view, children: [] }),
    cloneNodeWithNewChildrenAndProps: (view: View, props: View['props']) => changed({ ...view, children: [] }, props),
    appendChild: (parent: View, child: View) => void parent.children.push(child),
    createChildSet: () => [],
    appendChildToSet: (set: View[], view: View) => void set.push(view),
    completeRoot(_root: number, set: View[]) {
      outermost = set;
      drawnAt = performance.now();
      later(layOut);
    },
    sendAccessibilityEvent() {},
    registerEventHandler: (handler: typeof tellApp) => void (tellApp = handler),
  });

  return { renderer, send, boxOf, visible: () => [...within(outermost, inFront)], drawnAt: () => drawnAt };
}

export type Screen = ReturnType<typeof createScreen>;

/** Views with all that they hold, from the outside in. */
function* within(views: View[], childrenOf: (view: View) => View[]): Generator<View> {
  for (const view of views) {
    yield view;
    yield* within(childrenOf(view), childrenOf);
  }
}
