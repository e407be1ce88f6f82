/*
 * Holds the terms of use as plain data: one opening paragraph and an ordered list of titled
 * sections, with no drawing of its own. The maker, the contact, the governing law and the date
 * come from the brand and the legal settings, and template strings put them in once, when the
 * module loads. The rest is fixed wording. Much of it describes what the app does, such as who
 * inherits a circle or what goes with a deleted account, so a change in that behaviour has to be
 * matched here by hand.
 */
import { brand } from '@/design/brand/brand';
import type { LegalSection } from './legalSection';
import { legalSettings } from './legalSettings';

/**
 * Read once on import, so the finished strings don't follow a later change of the settings object.
 * The contact stands in two places, the opening paragraph and the section "yours", and both take
 * it from here so that they can't differ. An empty setting would raise no error; it would just
 * leave a gap in the middle of a sentence.
 */
const { contact, law, termsInForce } = legalSettings;

/**
 * Kept apart from the sections because it has no title or id. It is tied to the section "changes",
 * which tells readers that the opening paragraph says from when a new text is in force. That
 * promise holds only while the date stays in this string, and new wording needs a new date in the
 * settings along with it.
 */
export const TERMS_INTRO = `These terms are between you and ${brand.maker}, who makes and runs the Velmora app and its servers. When you make an account, you accept them, and the privacy policy with them. Send questions to ${contact}. The terms are in force from ${termsInForce}.`;

/**
 * The array order is the order of the text, and each id occurs once. Every string in a body is one
 * entry, and a section with a single entry, such as "paying", still needs the array. Only strings
 * in backticks take in values; in single quotes a placeholder would be shown as typed. The
 * typographic apostrophes let the single-quoted strings go without escapes. Some facts are
 * repeated elsewhere or counted: the age of 18 also stands in the consent note of the first steps,
 * and "All six" in the credits is Geologica plus the five faces for moments.
 */
export const TERMS_SECTIONS: LegalSection[] = [
  {
    id: 'what',
    title: 'What Velmora is',
    body: [
      'Velmora is a private space for you and the few people closest to you. You see how the others are and, if they share it, where they are. You can write and call, check in on each other, share moments, make plans, play, and watch things together. Each person decides what each circle sees of them.',
      'Velmora is not a safety service and not an emergency service. A place, a battery level or a “home safe” can be old, wrong or missing, and a check-in or a call may not arrive. Nobody at Velmora watches over you. If someone is in danger, call the emergency services.',
    ],
  },
  {
    id: 'who',
    title: 'Who may use it',
    body: [
      'You must be 18 or over.',
      'Each person has one account, in their own name. Don’t share your account or its password, and don’t make an account for somebody else. You can be signed in on several phones at once.',
      'Invite only people who want to be in the circle. Nobody has to join, nobody has to share more than they want to, and everyone may leave without giving a reason. The admins of a circle decide who comes in, and can remove people from it.',
    ],
  },
  {
    id: 'not',
    title: 'What you agree not to do',
    body: [
      'Don’t use Velmora to watch over or control anyone. Don’t press people to share their place, to leave it on, or to explain why they have paused. Don’t set up an account or sharing on another person’s phone without their knowledge.',
      'Don’t try to work out what somebody doesn’t share with you. That includes finding their exact location from distances, and getting at it through other people’s phones or accounts.',
      'Don’t break in. Don’t use other people’s accounts, don’t guess passwords or codes, and don’t try to get round the limits of the app or to overload its servers.',
      'Don’t send anything unlawful. That includes threats, fraud, sexual content that involves anyone under 18, and pictures or words of other people that you have no right to share.',
      'Don’t harm people with what you send. No harassment, no hate, no sexual content that somebody didn’t ask for, and no pretending to be someone else.',
      'Use Watch only for what you may watch and show to others. Don’t use it to get round a site’s payment or copy protection. When you share your screen, everything on it can be seen, messages from other people included.',
      'If you break these terms, we can suspend or close your account. How far we go depends on how serious it is. In the app you can report anyone who breaks them.',
    ],
  },
  {
    id: 'yours',
    title: 'What you share stays yours',
    body: [
      'What you write, record and upload belongs to you. You allow us to store it, to convert it where that is needed, and to show it to the people you share it with. We need this to run Velmora, and we use it for nothing else. The permission ends when the content is deleted.',
      `If something in Velmora infringes your rights, such as your copyright, write to ${contact}. Say what it is, where you saw it, and why it is yours. We remove what infringes the rights of others.`,
    ],
  },
  {
    id: 'leaving',
    title: 'Leaving',
    body: [
      'You can leave a circle, pause sharing or delete your account at any time, without giving a reason. What you wrote in a circle stays there when you leave it, and goes when you delete your account. A couples room or a one-to-one chat ends for both of you when one of you goes. A circle that you started passes to the person who has been in it longest.',
      'We can close accounts that break these terms. If Velmora itself comes to an end, we say so in the app beforehand, so that you can export your chats.',
    ],
  },
  {
    id: 'paying',
    title: 'Paying',
    body: ['Velmora is free. If anything in it ever costs money, you see the price before you pay.'],
  },
  {
    id: 'limits',
    title: 'What we promise, and what we don’t',
    body: [
      'We run Velmora with care. We can’t promise that it always works, that every message and notification arrives in time, or that what it shows about someone is right at that moment. Services of others, such as push notifications, maps and video sites, can fail or change without us.',
      'We are liable without limit for harm that we cause on purpose or through gross negligence, and wherever the law doesn’t allow a limit. Beyond that, we are not liable for losses that come from using Velmora or from not being able to use it. What you and others send each other is the responsibility of whoever sent it.',
    ],
  },
  {
    id: 'changes',
    title: 'Changes to these terms',
    body: [
      'When these terms change, the new text appears here and on our web site, and its opening paragraph says from when it is in force. If you don’t agree with it, you can delete your account.',
    ],
  },
  {
    id: 'credits',
    title: 'Credits',
    body: [
      'The animated emoji are Noto Animated Emoji by Google, under the Creative Commons Attribution 4.0 licence (CC BY 4.0).',
      'GIFs and some of the stickers come from GIPHY. Powered by GIPHY. They belong to those who made them.',
      'The list of emoji, with their names and search words, is based on data of the Unicode Consortium, © Unicode, Inc., under the Unicode License.',
      'The type face is Geologica, © 2020 The Geologisk Project Authors. Moments can also be written in Playfair Display, Bebas Neue, Caveat, Space Mono and Pacifico. All six are under the SIL Open Font License 1.1.',
    ],
  },
  {
    id: 'law',
    title: 'Law and courts',
    body: [
      `These terms are governed by the law of ${law}, and its courts hear disputes about them. If you are a consumer, you keep the protection that the law of your own country gives you, and you can also go to court there.`,
    ],
  },
];
