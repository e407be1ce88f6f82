/** What only the maker can say. Fill it in before the app is published. */
export const legalSettings = {
  /** Where people write to about their data and about the terms. */
  contact: 'hello@velmora.example',
  /** Who hears complaints about how data is handled. */
  regulator: 'the data protection authority of the country you live in',
  /** Completes "The law of … governs these terms". */
  law: 'the country where Velmora has its seat',
  privacyInForce: '1 January 2027',
  termsInForce: '1 January 2027',
  lastReviewed: '1 January 2027',
};

export const REVIEWED = `last reviewed ${legalSettings.lastReviewed}`;
