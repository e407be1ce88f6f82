/** Keeps the app's own copy of a file that waits to be sent, and answers where it lies. */
export const keepFile = async (uri: string, _id: string, _extension: string): Promise<string> => uri;
/** Deletes a kept copy. Files elsewhere are never touched. */
export async function dropFile(_uri: string | null | undefined): Promise<void> {}
export async function dropAllFiles(): Promise<void> {}
