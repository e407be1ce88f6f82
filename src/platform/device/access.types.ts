/** Whether the user lets the app use something, and whether the system would still ask them. */
export type Access = {
  granted: boolean;
  mayAsk: boolean;
  /** The user lets the app know only about where the phone is. */
  isRough?: true;
};
