/** Deletes all databases at once, for a page that has not loaded SQLite. A phone always has it. */
export const deleteDatabaseFolder: (() => Promise<void>) | null = null;
