/*
 * Sets out sample screens that show the parts of this kit in various states, with fixed data and
 * handlers that mostly do nothing. Controls, Rows and People each fill one scrolling page framed
 * by Screen; InRoom and ControlsInRoom pass two of them through inRoom, and the last three exports
 * show the confirm and choice sheets. Controls alone keeps state of its own, so its parts answer
 * to touch; elsewhere the props are fixed.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { DText } from '@/design/type/DText';
import { ElasticScrollView } from '@/design/scroll/ElasticScrollView';
import { IconBubble } from '@/ui/dev2/icons';
import { inRoom } from '@/testing/lookPage';
import { type ChatTone, useChatx } from './chatx';
import { ChoiceSheet } from './ChoiceSheet';
import { ConfirmSheet } from './ConfirmSheet';
import { DangerButton, SearchField, XChip, XPrimary, XSegmented, XToggle } from './controls';
import { InfoKicker, InfoRow } from '../unused/InfoRow';
import { BigHex, ContactHead, MemberHex, SmallHex } from './people';
import { QuickActions } from './QuickActions';
import { GlassList, GlassRow, LoadingRows, RowIcon, RowTag } from './rows';
import { ChatxHeader, ChatxStage } from './stage';
import { XKicker, XLine } from './texts';
import { Thumb } from './Thumb';
import { GLYPHS, type GlyphName, XGlyph } from './XGlyph';

/**
 * Fills in for handlers that a part requires. Given to new Promise as its executor, it also makes
 * a promise that never settles.
 */
const nothing = () => {};
/**
 * Used as name, label, value, second line and sheet title, so that wrapping and cutting off show
 * in each of those places.
 */
const long = 'Maximiliana Fernandes da Silva e Albuquerque';
/**
 * The type checks each entry but not that the list is complete: a new tone has to be added by hand
 * to appear on the People page.
 */
const TONES: ChatTone[] = ['you', 'sage', 'rose', 'sand', 'ink', 'gold', 'neutral'];

/**
 * Builds its frame from ChatxStage and ChatxHeader directly and not from Shell, so it needs no
 * useBack and its back button does nothing. It also turns on the extra orb, which Shell leaves
 * off.
 */
const Screen = ({ title, children }: { title: string; children: ReactNode }) => (
  <ChatxStage extraOrb>
    <ChatxHeader title={title} onBack={nothing} />
    <ElasticScrollView contentContainerStyle={{ padding: 22, gap: 12 }}>{children}</ElasticScrollView>
  </ChatxStage>
);

export function Controls() {
  // Shared by three toggles and two chips, so on and off looks stand side by side. The second
  // toggle shows the opposite and has to negate what it hears: when it is turned on it reports
  // true, and false is stored.
  const [isOn, setOn] = useState(true);
  // Holds a key of the items below, not a label.
  const [tab, setTab] = useState('media');
  const [word, setWord] = useState('a word');
  // The delete button gets a promise that never settles, so one press leaves it at work until the
  // page is mounted anew. Among the quick actions, index 0 is a component and the others are
  // names; the cast to GlyphName hides this from the type check, and QuickActions tells them apart
  // at run time. Index 2, Video, is the disabled one.
  return (
    <Screen title="Controls">
      <View style={{ flexDirection: 'row' }}>
        <SearchField accessibilityLabel="Search" placeholder="Search" value={word} onChangeText={setWord} />
      </View>
      <XSegmented
        items={[
          { key: 'media', label: 'Media' },
          { key: 'links', label: 'Links' },
          { key: 'docs', label: 'Docs' },
        ]}
        value={tab}
        onChange={setTab}
      />
      <View style={{ flexDirection: 'row', gap: 12 }}>
        <XToggle value={isOn} onChange={setOn} label="One" />
        <XToggle value={!isOn} onChange={(on) => setOn(!on)} label="Its opposite" />
        <XToggle small value={isOn} onChange={setOn} label="Small" />
        <XChip label="Everyone" picked={isOn} onPress={() => setOn(true)} />
        <XChip label="Noor" picked={!isOn} onPress={() => setOn(false)} />
      </View>
      <XPrimary label="Schedule the call" onPress={nothing} />
      <XPrimary label="Scheduling…" busy onPress={nothing} />
      <XPrimary label="Nobody is chosen yet" disabled onPress={nothing} />
      <DangerButton label="Delete chat" working="Deleting…" onPress={() => new Promise(nothing)} />
      <QuickActions
        actions={['Message', 'Audio', 'Video', 'Check-in', 'Search'].map((label, index) => ({
          key: label,
          label,
          glyph: [IconBubble, 'phone', 'video', 'flame', 'search'][index] as GlyphName,
          onPress: nothing,
          disabled: index === 2,
        }))}
      />
      <XLine>Said quietly, about what stands above it.</XLine>
      <XLine error>That didn't change. Try again.</XLine>
    </Screen>
  );
}

/**
 * Puts short and very long words through GlassRow with different endings: a value, a value with a
 * small chevron, a tag with a large chevron, and nothing. The row with the tag brings its own
 * accessibilityLabel, because the default one is joined from label, sub and value and would leave
 * "Admin" unsaid.
 */
export function Rows() {
  return (
    <Screen title="Rows">
      <GlassList>
        <GlassRow
          icon={<RowIcon name="image" />}
          label="Media, links and docs"
          value="12"
          valueChevron
          onPress={nothing}
        />
        <GlassRow icon={<RowIcon name="timer" />} label={long} sub={`${long}. ${long}`} chevron onPress={nothing} />
        <GlassRow icon={<RowIcon name="cake" />} label="Birthday" value={`${long} hasn't added one`} />
        <GlassRow
          label={long}
          right={<RowTag>Admin</RowTag>}
          accessibilityLabel={`${long}, Admin`}
          chevron
          onPress={nothing}
        />
        <GlassRow danger last icon={<RowIcon danger name="bin" />} label="Clear chat" onPress={nothing} />
      </GlassList>
      <InfoKicker>Facts</InfoKicker>
      <GlassList>
        <InfoRow icon={IconBubble} label="Message" detail="With a second line" onPress={nothing} />
        <InfoRow icon={IconBubble} label="Leave" danger last onPress={nothing} />
      </GlassList>
      <XKicker>Loading</XKicker>
      <LoadingRows />
    </Screen>
  );
}

/**
 * Runs the tones through all three hexagon sizes. Both thumbnails have a null uri and so show
 * stripes; the 65 seconds of the video give it a tag that the photo lacks. The glyphs are read
 * from the keys of GLYPHS, so a new one appears here without a change.
 */
export function People() {
  const chatx = useChatx();
  return (
    <Screen title="People">
      <ContactHead name={long} tone="rose" feeling="steady" feelingLabel="calm" rest="Alfama · 3 km" />
      <ContactHead name="Noor" tone="sand" dim rest="Paused until 9:05" />
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 12 }}>
        {TONES.map((tone) => (
          <View key={tone} style={{ alignItems: 'center', gap: 6 }}>
            <BigHex tone={tone} letter={tone} />
            <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
              <MemberHex tone={tone} letter={tone} />
              <SmallHex tone={tone} letter={tone} />
            </View>
            <DText s="meta">{tone}</DText>
          </View>
        ))}
      </View>
      <View style={{ flexDirection: 'row', gap: 4 }}>
        <Thumb item={{ kind: 'photo', seconds: null, thumbPath: null }} uri={null} size={112} onPress={nothing} />
        <Thumb item={{ kind: 'video', seconds: 65, thumbPath: null }} uri={null} size={112} r={12} onPress={nothing} />
      </View>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 14 }}>
        {(Object.keys(GLYPHS) as GlyphName[]).map((name) => (
          <XGlyph key={name} name={name} size={28} color={chatx.p.text} />
        ))}
      </View>
    </Screen>
  );
}

/**
 * Hands over the component and not an element, which leaves mounting it to inRoom.
 */
export const InRoom = () => inRoom(Rows);
export const ControlsInRoom = () => inRoom(Controls);

/**
 * onConfirm resolves to false and error is filled in, whereas Plain passes no error. The long name
 * runs through the title, the body, the button and the error.
 */
export const Danger = () => (
  <ConfirmSheet
    title={`Block ${long}?`}
    body={`${long} won't be told. You can unblock them here.`}
    confirm={`Block ${long}`}
    working="Blocking…"
    error={`${long} wasn't blocked. Try again.`}
    onConfirm={async () => false}
    onCancel={nothing}
  />
);
/**
 * Sets danger to false, where Danger leaves it out and takes the sheet's default.
 */
export const Plain = () => (
  <ConfirmSheet
    danger={false}
    title="Unblock Noor?"
    body="Noor won't be told. Anything they sent while blocked stays hidden."
    confirm="Unblock Noor"
    working="Unblocking…"
    onConfirm={async () => false}
    onCancel={nothing}
  />
);
/**
 * Each value is the same as its label, so value has to match one of the words exactly. With onPick
 * doing nothing, the value passed in stays "7 days" whatever is picked.
 */
export const Choice = () => (
  <ChoiceSheet
    title="Disappearing messages"
    note="New messages disappear for everyone in this chat after the time you choose."
    choices={['Off', '24 hours', '7 days', '90 days'].map((label) => ({ value: label, label }))}
    value="7 days"
    onPick={nothing}
    onClose={nothing}
  />
);
