/**
 * Where the client of the backend keeps who is signed in. Reading rejects while the phone's keystore can't be read:
 * that is no sign-out. Removing needs no keystore.
 */
export type SessionStore = {
  getItem(name: string): Promise<string | null>;
  setItem(name: string, text: string): Promise<void>;
  removeItem(name: string): Promise<void>;
};
