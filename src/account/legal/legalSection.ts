/** A section of the privacy policy or of the terms. */
export type LegalSection = {
  /** Unique within its document only: both have a section "changes". */
  id: string;
  title: string;
  /** Paragraphs of plain text, without markup or links. */
  body: string[];
};
