export type FeelingFor = '2h' | 'tonight' | 'tomorrow';

/** When a feeling ends that is to show for so long. In the last minute of a day "tonight" is over already. */
export function expiryFrom(choice: FeelingFor, now: Date): Date {
  if (choice === '2h') return new Date(now.getTime() + 7_200_000);
  const day = now.getDate() + (choice === 'tomorrow' ? 1 : 0);
  return new Date(now.getFullYear(), now.getMonth(), day, 23, 59);
}

/** The same for a feeling that is about to be shared, so it has to lie ahead. */
export function feelingUntil(choice: FeelingFor, now: Date): Date {
  const end = expiryFrom(choice, now);
  return end > now ? end : expiryFrom('tomorrow', now);
}
