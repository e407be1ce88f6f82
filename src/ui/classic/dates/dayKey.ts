/** A calendar day where the phone is, as in "2025-03-07". Day keys compare as text. */
export type DayKey = string;
