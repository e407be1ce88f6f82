/** Deletes the secret chat's messages and keys from this phone. There are none until the app has that chat. */
export async function wipeSecretData(): Promise<void> {}
