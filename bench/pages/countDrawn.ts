/** What React tells of a component that it has drawn. */
type Fiber = { tag: number; flags: number; child: Fiber | null; sibling: Fiber | null; alternate: Fiber | null };

/** Functions and classes, with what wraps them. */
const COMPONENTS = [0, 1, 11, 14, 15];
const HAS_RUN = 1;

/**
 * Answers what tells how many components are drawn during a piece of work. React looks for the hook when it loads, so
 * this comes before it.
 */
export function countDrawn(): (work: () => Promise<void>) => Promise<number> {
  let drawn = 0;
  function count(fiber: Fiber) {
    if (COMPONENTS.includes(fiber.tag) && fiber.flags & HAS_RUN) drawn++;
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
  return async (work) => {
    drawn = 0;
    await work();
    return drawn;
  };
}
