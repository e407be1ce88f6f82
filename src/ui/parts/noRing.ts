/** For what shows by itself that it has the focus. A browser's own ring ignores the width unless it gets a style too. */
export const noRing = { outlineStyle: 'solid', outlineWidth: 0 } as const;
