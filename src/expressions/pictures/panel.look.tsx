/*
 * Shows the expression panel in its various states, one exported component for each. An export
 * names a faked world and the controls to press, and `Panel` sets up that world, renders the panel
 * and then clicks its way to the state by visible or accessible names. The callbacks do nothing,
 * as only the looks matter here.
 */
import { type ComponentProps, useEffect, useState } from 'react';
import { View } from 'react-native';
import { ExpressionPanel } from './ExpressionPanel';
import { fakeWorld } from './pictures.fake';

type Props = { world?: Parameters<typeof fakeWorld>[0]; press: string[] };

/** The panel at the foot of a chat, after some presses in it. */
function Panel({ world, press }: Props) {
  // The initial function of a state runs once, during the first render and so before the panel
  // below is rendered. In an effect it would come too late, because the effects of children run
  // first and could already ask the real services.
  useState(() => fakeWorld(world));
  useEffect(() => void pressAll(press), [press]);
  const none = () => {};
  const does: Pick<ComponentProps<typeof ExpressionPanel>, 'onEmoji' | 'onBackspace' | 'onSearching' | 'onSent'> = {
    onEmoji: none,
    onBackspace: none,
    onSearching: none,
    onSent: none,
  };
  return (
    <View style={{ flex: 1, justifyContent: 'flex-end' }}>
      <ExpressionPanel roomId="r" memberId="m" bottom={16} {...does} />
    </View>
  );
}

async function pressAll(names: string[]) {
  for (const name of names) {
    // Looked up again for each name, because a press can bring controls that weren't there before,
    // as "Mine" comes only after "Stickers". A name that isn't found is passed over.
    const controls = document.querySelectorAll<HTMLElement>('[role=tab], [role=button]');
    Array.from(controls)
      .find((control) => (control.ariaLabel ?? control.textContent) === name)
      ?.click();
    // Gives the page time to render what the press brought before the next lookup.
    await new Promise((done) => setTimeout(done, 60));
  }
}

const own = ['Our cat', null, 'The boat', 'Grandma, laughing', null];
const gifs = ['GIFs'];
const mine = ['Stickers', 'Mine'];

export const Emoji = () => <Panel press={[]} />;
export const Stickers = () => <Panel press={['Stickers']} />;
Stickers.shortNames = /^Send sticker: (A light|Two lights)/; // they are called by what they show
export const Words = () => <Panel press={['Stickers', 'Warm words']} />;
export const Mine = () => <Panel press={mine} world={{ tray: own }} />;
export const MineEmpty = () => <Panel press={mine} />;
export const MineFailed = () => <Panel press={mine} world={{ tray: 'down' }} />;
export const Maker = () => <Panel press={[...mine, 'Make a sticker from a photo']} />;
export const GiphyStickers = () => <Panel press={['Stickers', 'GIPHY']} />;
export const Gifs = () => <Panel press={gifs} />;
/**
 * The search stays unanswered, so the loading state lasts. With 0 the service answers without
 * results, and with "refused" it answers with an error status.
 */
export const GifsLoading = () => <Panel press={gifs} world={{ giphy: 'silent' }} />;
export const GifsNone = () => <Panel press={gifs} world={{ giphy: 0 }} />;
export const GifsFailed = () => <Panel press={gifs} world={{ giphy: 'refused' }} />;
export const GifsOff = () => <Panel press={gifs} world={{ giphy: 'off' }} />;
