type Props = {
  /** What is reported, as "this message" or a name. */
  what: string;
  messageId?: string;
  /** The membership of whom it is about. */
  memberId?: string;
  constellationId?: string;
  sparkId?: string;
  /** Whom one could block as well; `what` when left out. */
  blockWho?: string;
  /** What stays free under the card, in place of the safe area. */
  bottom?: number;
  onClose: () => void;
};

/** Reports a message, a person, a circle or a moment to those who run the service. */
export function ReportSheet(_props: Props) {
  return null;
}
