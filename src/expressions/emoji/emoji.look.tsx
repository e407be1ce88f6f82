/*
 * Shows the tab and the animated emoji in set states to look at, with one state to each export.
 * EmojiTab takes neither a query nor a held emoji as a prop, so Tab brings these about with events
 * on the page after mounting.
 */
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { LookPage } from '@/testing/lookPage';
import { AnimatedEmoji } from './AnimatedEmoji';
import { fakeAnimations } from './emoji.fake';
import { EmojiTab } from './EmojiTab';

const none = () => {};

/** The tab at the foot of a screen, with words in its search field or a finger on an emoji. */
function Tab({ query = '', held = '' }) {
  // As an initial state it runs during the first render. An effect would be too late, since those
  // of the children run first and may already ask for animations.
  useState(fakeAnimations);
  useEffect(() => {
    const field = document.querySelector('input');
    // React puts its own value setter on the input to notice changes. The prototype's setter goes
    // round it, so that React finds a new value at the input event and calls onChange.
    const write = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set;
    write?.call(field, query);
    field?.dispatchEvent(new Event('input', { bubbles: true }));
    const finger = new MouseEvent('mousedown', { bubbles: true, buttons: 1 });
    if (held) document.querySelector(`[aria-label="${held}"]`)?.dispatchEvent(finger);
  }, [query, held]);
  return (
    <View style={{ flex: 1, justifyContent: 'flex-end' }}>
      <EmojiTab height={276} onEmoji={none} onBackspace={none} onSearching={none} />
    </View>
  );
}

export const Groups = () => <Tab />;
export const Found = () => <Tab query="cat" />;
export const NothingFound = () => <Tab query="xyzzy" />;
/**
 * The name has to equal the label of a button in the grid, by which Tab finds it.
 */
export const Held = () => <Tab held="grinning face" />;

/** One with an animation and one without. */
export function Sizes() {
  useState(fakeAnimations);
  return (
    <LookPage>
      {['😀', '👋'].map((emoji) => (
        <View key={emoji} style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' }}>
          {[16, 24, 56, 68, 88, 132].map((size) => (
            <AnimatedEmoji key={size} emoji={emoji} size={size} />
          ))}
        </View>
      ))}
    </LookPage>
  );
}
