/** What only the maker can say. To be filled in before the app is published. */
export const legalSettings = {
  /** Where people write about their data and about the terms. */
  contact: 'hello@velmora.example',
  /** Hears complaints about how data is handled. */
  regulator: 'the data protection authority of the country you live in',
  /** Whose law governs the terms, and whose courts hear disputes. */
  law: 'the country where the maker of Velmora is registered',
  privacyInForce: '1 January 2027',
  termsInForce: '1 January 2027',
  lastReviewed: '1 January 2027',
  /** Services that the deployment chooses, by name. Each begins or ends a sentence. */
  mailService: 'Supabase',
  callRelay: 'Cloudflare',
  routePlanner: 'an outside route planner',
  updateService: 'Expo',
};

export const REVIEWED = `last reviewed ${legalSettings.lastReviewed}`;
