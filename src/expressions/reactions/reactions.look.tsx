/*
 * Lays out the controls with made-up reactions, as pages to look at. The helpers build the groups
 * through groupReactions, so order and counts come about as they do in the app, and the callbacks
 * do nothing.
 */
import { View } from 'react-native';
import { LookPage } from '@/testing/lookPage';
import { groupReactions } from './reaction';
import { QUICK_REACTIONS } from './quickReactions';
import { ReactionPicker } from './ReactionPicker';
import { ReactionPill } from './ReactionPill';
import { ReactionRow } from './ReactionRow';
import { ReactionsSheet } from './ReactionsSheet';

const none = () => {};
/**
 * The index is the user id. The very long name shows how a row cuts off text that doesn't fit on
 * one line.
 */
const names = [
  'You',
  'Noor',
  'Sam',
  'Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamter',
  'Lee',
  'Kim',
];

/** One person after the other, each with the next emoji; the user is the first. */
const groups = (...emoji: string[]) =>
  groupReactions(
    emoji.map((one, n) => ({ userId: String(n), emoji: one })),
    '0',
  );
/**
 * Gives the user an empty emoji, which is no reaction and is dropped, so that none of the groups
 * is the user's own.
 */
const others = (...emoji: string[]) => groups('', ...emoji);

/**
 * The pills go from a single reaction without a number, through the user's own with its accent
 * border, to a count of three digits.
 */
export const Controls = () => (
  <LookPage>
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 12 }}>
      <ReactionPill groups={others('👍')} onPress={none} />
      <ReactionPill groups={groups('❤️')} onPress={none} />
      <ReactionPill groups={others('😂', '😂')} onPress={none} />
      <ReactionPill groups={groups(...QUICK_REACTIONS)} onPress={none} />
      <ReactionPill groups={others(...Array.from({ length: 128 }, () => '🙏'))} onPress={none} />
    </View>
    <ReactionRow quick={QUICK_REACTIONS} chosen={null} onPick={none} onMore={none} />
    <ReactionRow quick={QUICK_REACTIONS} chosen="😮" onPick={none} onMore={none} />
  </LookPage>
);

/**
 * Groups to 👍 by 0, 1 and 4, 😂 by 2, ❤️ by 3 and 5, and the rows follow in that order.
 */
export const WhoReacted = () => (
  <LookPage>
    <ReactionsSheet
      groups={groups('👍', '👍', '😂', '❤️', '👍', '❤️')}
      nameOf={(id) => names[Number(id)] ?? ''}
      me="0"
      onTakeBack={none}
      onClose={none}
    />
  </LookPage>
);

export const Picker = () => <ReactionPicker onPick={none} onClose={none} />;
