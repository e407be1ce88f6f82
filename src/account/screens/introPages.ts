import type { ObPhoto } from '../onboarding/photos';

type IntroPage = { photo: ObPhoto; lead: string; tail: string; body: string };

/** What a new person is told about the app, by the step in the page's address. */
export const introPages: Record<1 | 2 | 3, IntroPage> = {
  1: {
    photo: 'rooftop',
    lead: 'Made for your',
    tail: 'closest people.',
    body: 'See where they are and how they are, at a glance.',
  },
  2: {
    photo: 'curls',
    lead: 'Share how you are,',
    tail: 'not where.',
    body: 'Your neighbourhood, a feeling and your battery. A live map only for the circles you turn it on for, and you choose who sees it.',
  },
  3: {
    photo: 'sofa',
    lead: 'Check in',
    tail: 'with one tap.',
    body: 'A check-in is answered with one tap. When you pause sharing, you always set an end time.',
  },
};

/** What a status is made of. */
export const statusParts = [
  { key: 'place', label: 'Place' },
  { key: 'glow', label: 'Feeling' },
  { key: 'activity', label: 'Activity' },
  { key: 'battery', label: 'Battery' },
];
