/** What React tells of a component that it has drawn. */
type Fiber = {
  tag: number;
  flags: number;
  stateNode: unknown;
  child: Fiber | null;
  sibling: Fiber | null;
  alternate: Fiber | null;
};

declare global {
  /** What was drawn since somebody emptied it: how many components, and the lines of a chat that these belong to. */
  var drawn: { components: number; lines: Set<Element> };
}

/**
 * Keeps `drawn`. React looks for the hook when it loads, so this comes before it. It needs nothing from outside itself:
 * a page of the app can be given it to run first.
 */
export function followDrawn(): void {
  const components = [0, 1, 11, 14, 15]; // functions and classes, with what wraps them
  const hasRun = 1;
  globalThis.drawn = { components: 0, lines: new Set() };
  function elementOf(fiber: Fiber | null): Element | null {
    return !fiber || fiber.stateNode instanceof Element ? (fiber?.stateNode as Element) : elementOf(fiber.child);
  }
  function count(fiber: Fiber) {
    if (components.includes(fiber.tag) && fiber.flags & hasRun) {
      drawn.components++;
      const line = elementOf(fiber)?.closest('[role=group]');
      if (line) drawn.lines.add(line);
    }
    if (fiber.child === fiber.alternate?.child) return; // nothing below it was touched
    for (let child = fiber.child; child; child = child.sibling) count(child);
  }
  Object.assign(globalThis, {
    __REACT_DEVTOOLS_GLOBAL_HOOK__: {
      supportsFiber: true,
      inject: () => 1,
      onCommitFiberRoot: (_: number, { current }: { current: Fiber }) => count(current),
      onCommitFiberUnmount() {},
    },
  });
}

/** Answers what tells how many components are drawn during a piece of work. */
export function countDrawn(): (work: () => Promise<void>) => Promise<number> {
  followDrawn();
  return async (work) => {
    drawn.components = 0;
    await work();
    return drawn.components;
  };
}
