/** Ends every upload that runs without the app. None does until the app has chats. */
export async function cancelAllUploads(): Promise<void> {}

/** Deletes the files that wait to be sent, and those that were loaded. There are none until the app has chats. */
export async function dropAllFiles(): Promise<void> {}

/** Empties the store of messages on this phone. It is not there until the app has chats. */
export async function wipeLocalCache(): Promise<void> {}
