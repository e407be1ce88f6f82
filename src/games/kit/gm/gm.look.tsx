/*
 * Lays the game parts out on sample pages, so that their states can be looked at side by side:
 * controls, voice and room tiles. Controls and voice come both plain and inside the garnet scope,
 * from the same inner component. The sample people and the empty handler are shared, and the sound
 * button is the one part with state. Long names and titles are there to show how the parts give
 * way.
 */
import { type ReactNode, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { GMShimmer } from '../unused/GMShimmer';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { useGM } from '../look/gameLook';
import { GMBox } from './GMBox';
import { GMGround } from './GMGround';
import { GMHeader } from './GMHeader';
import { GMResultFoot } from './GMResultFoot';
import { GMScoreStrip } from './GMScoreStrip';
import { GMVoicePill } from './GMVoicePill';
import { GMVoiceStrip } from './GMVoiceStrip';
import { RoomGameTile, RoomGameTiles, RoomHeroText } from './RoomGameTile';
import { GMPrimary, GMSecondary, GMSoundButton } from './gmButtons';
import { GMChip, GMLabel, GMLine, GMTimer } from './gmTexts';
import { MicGlyph } from './glyphs';
import { OMark, XMark } from './marks';

/**
 * For parts that need a handler to show a button, such as the header's close button, where a press
 * should do nothing.
 */
const nothing = () => {};

/**
 * The parts read their colours by hooks from the nearest scope, so wrapping a page in this is
 * enough to recolour it.
 */
const Garnet = ({ children }: { children: ReactNode }) => (
  <Dev2Scope variant="room" shared="garnet">
    {children}
  </Dev2Scope>
);

/**
 * The scroll view lies inside the ground, so the ground stays in place while the parts move over
 * it.
 */
const Page = ({ children }: { children: ReactNode }) => (
  <GMGround>
    <ScrollView contentContainerStyle={{ paddingVertical: 16, gap: 16 }}>{children}</ScrollView>
  </GMGround>
);

/**
 * `AllControls` calls `useGM` itself, so it has to be a component rendered below `Garnet`. Were
 * its body written in the export, the hook would run outside the scope and miss the garnet
 * colours.
 */
export const Controls = () => <AllControls />;
export const ControlsInGarnet = () => (
  <Garnet>
    <AllControls />
  </Garnet>
);
export const Voice = () => <AllVoice />;
export const VoiceInGarnet = () => (
  <Garnet>
    <AllVoice />
  </Garnet>
);
/**
 * One tile is hot, one quiet, and one has no `onPress` but long texts that try the line limits.
 */
export const Tiles = () => (
  <Garnet>
    <Page>
      <GMBox px={22} gap={16}>
        <RoomHeroText kicker="Your move" title="Ada has dropped a piece" line="Connect four, since this morning." />
        <RoomGameTiles>
          <RoomGameTile icon={markIn} title="Tic-tac-toe" detail="Your turn" hot onPress={nothing} />
          <RoomGameTile icon={markIn} title="Connect four" detail="Start a game" onPress={nothing} />
          <RoomGameTile icon={markIn} title="Two Truths and a Lie" detail="Waiting for Annabel-Charlotte" />
        </RoomGameTiles>
      </GMBox>
    </Page>
  </Garnet>
);

/**
 * Standing below `Tiles` is fine, since `Tiles` reads it only when rendered, after the whole
 * module has run.
 */
const markIn = (color: string) => <MicGlyph off={false} color={color} />;

function AllControls() {
  const gm = useGM();
  const [sound, setSound] = useState(true);
  // One element used in two headers. Its state lives in `AllControls`, so a press on either
  // switches both.
  const soundButton = <GMSoundButton on={sound} onPress={() => setSound(!sound)} />;
  return (
    <Page>
      <GMBox px={22} gap={14}>
        <GMHeader title="Dice" right={soundButton} />
        <GMHeader title="Connect four" subtitle="with Ada" onClose={nothing} right={soundButton} />
        <GMHeader
          title="Two Truths and a Lie"
          subtitle="The lighthouse keepers"
          onClose={nothing}
          right={
            <>
              <GMSoundButton on={false} onPress={nothing} />
              <GMVoicePill live={false} count={0} heard="Annabel is in voice" open={false} onPress={nothing} />
              <View style={{ width: 38, height: 38, borderRadius: 19, backgroundColor: gm.oFill }} />
            </>
          }
        />
      </GMBox>
      <GMScoreStrip left={you} right={{ ...ada, active: false }} figure={[3, 2]} figureLabel="wins" />
      <GMScoreStrip left={{ ...you, active: false, state: 'Waiting' }} right={{ ...ada, name: 'Annabel-Charlotte' }} />
      <GMBox px={22} gap={14}>
        <GMTimer fraction={0.4} label="12 s" />
        <GMLine>Waiting for a second player.</GMLine>
        <GMLine tone="error">That move didn't count.</GMLine>
        <GMBox row wrap gap={8}>
          <GMChip label="Question 4" />
          <GMChip label="Two players" />
        </GMBox>
        <GMLabel>Last throw</GMLabel>
        <GMBox row gap={16}>
          <XMark size={48} color={gm.accInk} />
          <OMark size={48} color={gm.oInk} />
        </GMBox>
        <GMPrimary label="Join" onPress={nothing} />
        <GMPrimary label="Joining…" busy onPress={nothing} />
        <GMPrimary label="Start the game" disabled onPress={nothing} />
        <GMSecondary label="Leave this game" onPress={nothing} />
        <GMShimmer height={40} radius={22} />
      </GMBox>
      <GMBox px={22}>
        <GMResultFoot line="You won!" win>
          <GMPrimary label="Rematch" onPress={nothing} style={{ flex: 1 }} />
          <GMSecondary label="Back to games" onPress={nothing} style={{ flex: 1 }} />
        </GMResultFoot>
      </GMBox>
    </Page>
  );
}

/**
 * `letterOf` makes the hexagon take its initial from "Noor" while the strip says "You".
 */
const you = { name: 'You', letterOf: 'Noor', you: true, active: true, state: 'Your turn' };
/**
 * Both samples are active, so each strip above switches one of them off. The change has to follow
 * the spread, or the sample's own value would win.
 */
const ada = { name: 'Ada', you: false, active: true, state: 'Waiting' };

/**
 * The user comes first and is muted; Ada and Chidi, at 1 and 4, talk. A slice from 0 thus always
 * has the user: one person gives the user alone, three add Ada talking and Sam listening. Names
 * serve as ids here, so they must differ.
 */
const people = ['Noor', 'Ada', 'Sam', 'Bo', 'Chidi', 'Émile', 'Annabel-Charlotte', 'Wei'].map((name, i) => ({
  userId: name,
  name,
  you: i === 0,
  talking: i === 1 || i === 4,
  muted: i === 0,
}));

function AllVoice() {
  // Spread first in each strip, so that `joining` or `micOn` written after it overrides the
  // `false` from here.
  const strip = { joining: false, micOn: false, onMic: nothing, onLeave: nothing };
  return (
    <Page>
      <GMBox row wrap px={22} gap={10}>
        <GMVoicePill live={false} count={0} open={false} onPress={nothing} />
        <GMVoicePill live={false} count={0} heard="Ada is in voice" open={false} onPress={nothing} />
        <GMVoicePill live count={3} open onPress={nothing} />
      </GMBox>
      <GMVoiceStrip {...strip} people={people.slice(0, 1)} joining line="Voice needs your microphone." />
      <GMVoiceStrip {...strip} people={people.slice(0, 3)} micOn />
      <GMVoiceStrip {...strip} people={people} />
      <GMVoiceStrip
        {...strip}
        people={[]}
        hidden
        line="Voice needs your microphone. You can allow it in Settings."
        onSettings={nothing}
      />
    </Page>
  );
}

// Matches the two labels of the microphone button in full, from start to end. If those are
// reworded, this has to follow.
Voice.shortNames = /^Turn your mic (on|off)$/; // it says what a press does, and shows what is
