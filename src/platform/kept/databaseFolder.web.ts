/** Deletes all databases at once, also without a network. Fails while another tab holds them. */
export const deleteDatabaseFolder: (() => Promise<void>) | null = async () => {
  const files = await navigator.storage.getDirectory();
  await files.removeEntry('expo-sqlite', { recursive: true }); // the library's own folder
};
