/** Loads code that has to do with an account leaving the phone. */
type Load<Answer> = () => Promise<() => Promise<Answer>>;

/** Subjects above this one name here what they clear away themselves when an account leaves the phone. */
export const clearings: Load<void>[] = [];

/** And here what would be lost with it for good, for it is nowhere else: a sentence, or null when there is nothing. */
export const losses: Load<string | null>[] = [];
