export type Biometrics = {
  /** Whether the phone can check a finger or a face, and knows one. */
  isReady(): Promise<boolean>;
  /**
   * Asks for a finger or a face. `instead` is the button that leads to another way in; the phone's own screen lock is
   * none. Cancelled is the user's choice; failed is the phone's.
   */
  confirm(request: { message: string; instead: string }): Promise<'confirmed' | 'cancelled' | 'failed'>;
};
