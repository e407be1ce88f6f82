/*
 * Lays out the parts of this kit with sample data, to be looked at side by side. Parts holds just
 * enough state for the link fields, the first WatchWith and the subtitle picker to respond; the
 * other handlers do nothing. The same content is exported in two settings, once on a bare room
 * screen and once with that screen nested in the couples' scopes, so that both can be compared.
 */
import { type ReactNode, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { RoomStage } from '@/couples/kit/RoomStage';
import { RoomScreen } from '@/couples/kit/RoomScreen';
import { CouplesRoom } from '@/design/theme/stages';
import { IconForward, IconHeartSmall, IconLink, IconRewind, IconSync } from '@/ui/classic/icons';
import { REACTIONS } from '../watchEvent';
import { BigPlay, PageScroll, PlayPauseGlyph } from './buttons';
import { SubtitlePicker, WatchWith } from './choices';
import { LinkField } from './LinkField';
import { ReactionRow } from './reactions';
import { SubtitleCue } from './SubtitleCue';
import { ControlTile, WatchStat } from './tiles';
import { WatchStage } from './WatchStage';

const nothing = () => {};
/**
 * Long enough to overrun a line, which shows where a title is cut off and how a subtitle wraps.
 */
const LONG = 'A very long title of a film that two people have found after looking for an hour';
/**
 * `as const` keeps "sage" a literal type; in a plain object it would widen to string.
 */
const people = { me: { name: 'Ada' }, partner: { name: 'Noor', tone: 'sage' } } as const;
/**
 * Spread into each stage below. Two of them set `showChrome={false}` after the spread, and the
 * later prop wins.
 */
const chrome = { ...people, playLabel: 'Play for both', onPlay: nothing, showChrome: true, together: true };

/**
 * Children with `flex: 1`, such as the tiles, share this row's width evenly.
 */
const Side = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', gap: 8 }}>{children}</View>
);

function Parts() {
  // Both link fields read and write this, so what is typed in one appears in the other too.
  const [link, setLink] = useState('');
  // The second WatchWith gets the opposite value, so the two always show both states, and a press
  // on the first flips them together.
  const [isTogether, setTogether] = useState(true);
  // Has to equal the key of one of the options below, or none of them shows as picked.
  const [pick, setPick] = useState('same');
  // LinkField takes the glyph as a finished node and cannot tint it, so its colour is set here.
  const paste = { onPaste: nothing, pasteLabel: 'Paste', glyph: <IconLink size={16} color="#B7AAB7" /> };
  const input = { value: link, onChangeText: setLink, placeholder: 'Paste a video link' };
  // Edge cases stand among the usual ones: a cue with line breaks and two long lines, which goes
  // past its limit of three; a tile, a play button and a subtitle option that are disabled; a
  // figure of 0; and a link field that is wrong while its paste button is off.
  return (
    <ScrollView contentContainerStyle={{ gap: 12, paddingBottom: 40 }}>
      <WatchStage {...chrome} title={LONG} time="1:02:05" end="2:10:00" progress={0.48} />
      <WatchStage {...chrome} showChrome={false}>
        <SubtitleCue text={`I told you so.\n${LONG}\n${LONG}`} />
      </WatchStage>
      <WatchStage {...chrome} showChrome={false}>
        <PageScroll onScroll={nothing} />
      </WatchStage>
      <View style={{ gap: 12, paddingHorizontal: 22 }}>
        <Side>
          <ControlTile icon={(colour) => <IconRewind color={colour} />} label="Back 10s" onPress={nothing} />
          <ControlTile icon={(colour) => <IconForward color={colour} />} label="Forward 10s" onPress={nothing} />
          <ControlTile icon={(colour) => <IconHeartSmall color={colour} />} label="React" onPress={nothing} />
          <ControlTile disabled icon={(colour) => <IconSync color={colour} />} label="Sync" onPress={nothing} />
        </Side>
        <Side>
          <ControlTile icon={() => <PlayPauseGlyph playing />} label="Pause for Noor" onPress={nothing} />
          <ControlTile icon={() => <PlayPauseGlyph playing={false} />} label="Play for Noor" onPress={nothing} />
        </Side>
        <ReactionRow items={REACTIONS} onPick={nothing} />
        <Side>
          <WatchStat figure="12" label="watched together" />
          <WatchStat figure="3" label="this month" />
          <WatchStat figure="0" label="unfinished" />
        </Side>
        <LinkField {...paste} input={{ ...input, accessibilityLabel: 'Video link' }} />
        <LinkField
          {...paste}
          error
          pasteDisabled
          pasteLabel="Checking…"
          input={{ ...input, accessibilityLabel: 'Wrong' }}
        />
        <Side>
          <WatchWith together={isTogether} partner="Noor" onChange={setTogether} />
          <WatchWith together={!isTogether} partner="everyone" count={12} onChange={nothing} />
          <BigPlay label="Play with Noor" onPress={nothing} />
          <BigPlay disabled label="Play with everyone" onPress={nothing} />
        </Side>
        <SubtitlePicker
          value={pick}
          onChange={setPick}
          options={[
            { key: 'off', label: 'Off', disabled: false },
            { key: 'same', label: "As on Noor's screen", disabled: false },
            { key: 't0', label: 'English', disabled: false },
            { key: 't1', label: "Deutsch, can't be read", disabled: true },
          ]}
        />
      </View>
    </ScrollView>
  );
}

/**
 * Sets no scope of its own and takes the theme around it, which is what lets the couples' version
 * below wrap it unchanged.
 */
export const InACircle = () => (
  <RoomScreen>
    <Parts />
  </RoomScreen>
);

/** Where a couple watches it is dark in both themes. */
export const InACouplesRoom = () => (
  <Dev2Scope variant="room" shared="garnet">
    <RoomStage shared="garnet">
      <CouplesRoom shared="garnet" watch>
        <InACircle />
      </CouplesRoom>
    </RoomStage>
  </Dev2Scope>
);
