/** Loads the code that clears something away. */
type Load = () => Promise<() => Promise<void>>;

/** Subjects above this one name here what they clear away themselves when an account leaves the phone. */
export const clearings: Load[] = [];
