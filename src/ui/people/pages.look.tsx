/*
 * Sets up sample pages that show the people kit in use, for looking at rather than for asserting.
 * The exported components are the views; those ending in `InARoom` pass the same page through
 * `inRoom`. Pages read the palette with `useDev2` while they are drawn, so the colours fit the
 * theme around them. Sample data leans on awkward cases: very long names, an emoji, blank names,
 * absent values and large counts. Handlers do nothing, and most buttons have none.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { inRoom } from '@/testing/lookPage';
import { Sheet } from '@/ui/dev2/Sheet';
import { EmphasisCard, GroupCard, Pair, PlainCard } from './cards';
import { CircleCard } from './CircleCard';
import { Face, FaceStack } from './Face';
import { type FaceSize, faceSizes } from './faceSizes';
import {
  GActivity,
  GBattery,
  GBirthday,
  GCall,
  GCheckIn,
  GCopy,
  GGames,
  GMessage,
  GPerson,
  GPin,
  GScan,
  GShare,
  GVideo,
} from './glyphs';
import { InviteBanner } from './InviteBanner';
import { CountBadge, CountdownPill, SentMark } from './marks';
import { PButton } from './PButton';
import { PeoplePage } from './PeoplePage';
import { personSheetStyle } from './personSheetStyle';
import { pgap } from './pgap';
import { QrCard, QrPlace } from './QrCard';
import { RoundIcon } from './RoundButton';
import { LoadingRows } from './rows';
import { ScanFrame } from './ScanFrame';
import { BigName, CardBody, CodeText, FinePrint, Headline, PKicker, Said, SectionTitle } from './texts';
import { ActionTile, QuickTile, StatusRow } from './tiles';

/**
 * Gives a page its back button without leading anywhere.
 */
const nothing = () => {};
/**
 * 180 letters without a space, so there is no place for an ordinary line break: it shows whether a
 * name is cut or broken rather than pushing the layout wide.
 */
const long = 'Ann'.repeat(60);
/**
 * The name doubles as the id, so the names have to stay different from one another. The tones are
 * literal types through `as const`, which a plain list of strings would lose.
 */
const people = (['sage', 'rose', 'sand', 'ink'] as const).map((tone, i) => {
  // The fallback is for the type checker, which may see an indexed entry as possibly undefined;
  // four tones meet four names, so it isn't reached.
  const name = ['Ada', 'Ben', '🌻 Cleo', 'dan'][i] ?? '';
  return { id: name, name, tone };
});

export const Circles = () => <CirclesPage />;
/**
 * `inRoom` gets the component itself and not a drawn element, unlike the plain view above.
 */
export const CirclesInARoom = () => inRoom(CirclesPage);
export const Invite = () => <InvitePage />;
export const InviteInARoom = () => inRoom(InvitePage);
export const Person = () => <PersonPage />;
export const PersonInARoom = () => inRoom(PersonPage);
export const Faces = () => <FacesPage />;
export const FacesInARoom = () => inRoom(FacesPage);
/**
 * Has neither title nor back handler, and centres a short block over a single button.
 */
export const Sent = () => (
  <PeoplePage centre foot={<PButton label="Done" />}>
    <SentMark />
    <View style={{ marginTop: pgap.card }}>
      <Headline lead="Request" tail="sent." centre sub="You will hear from us as soon as Ada has answered." />
    </View>
  </PeoplePage>
);
export const Scan = () => (
  <PeoplePage title="Scan a code" onBack={nothing}>
    <ScanFrame />
    <View style={{ marginTop: pgap.under }}>
      <FinePrint centre>Hold the code of the other phone in the frame.</FinePrint>
    </View>
  </PeoplePage>
);

/**
 * Wrapped like the other pages, so the hook inside runs as part of a component of its own.
 */
export const PersonSheet = () => <PersonInASheet />;

function CirclesPage() {
  const p = useDev2();
  // Takes the first `count` sample people. The ring has the colour of the deep page, so
  // overlapping faces look cut out of the ground. As there are only four people, a count above 4
  // would still give four faces.
  const faces = (count: number) => (
    <FaceStack people={people.slice(0, count)} size={34} overlap={10} ring={p.pageDeep} />
  );
  const foot = (
    <>
      <PButton label="Start a circle" />
      <PButton label="Join with a code" kind="glass" />
    </>
  );
  // The icon is a function because the button decides the colour and hands it in.
  const scan = <RoundIcon label="Scan a code" icon={(color) => <GScan color={color} />} />;
  // The four cards differ on purpose: with and without `sharing`, with and without faces, one with
  // the unbroken long name and one with a five-digit number. Their indexes run from 0 to 3, so
  // neighbouring cards get different ones.
  return (
    <PeoplePage deep title="Circles" onBack={nothing} right={scan} foot={foot}>
      <Headline big lead="Your" tail="circles." />
      <View style={{ marginTop: pgap.hero, marginHorizontal: 18, gap: pgap.cards }}>
        <InviteBanner count={2} words="Invitations waiting for your answer" />
        <CircleCard index={0} name="Sunday people" line="4 people" sharing="3 sharing" faces={faces(4)} />
        <CircleCard index={1} name="Family" line="2 people" faces={faces(2)} />
        <CircleCard index={2} name={long} line="Only you" sharing="1 sharing" />
        <CircleCard index={3} name="Climbing" line="12 people" sharing="10,000 sharing" faces={faces(3)} />
      </View>
    </PeoplePage>
  );
}

function InvitePage() {
  const p = useDev2();
  // The title is long enough to compete with the round button at its right. `fade` goes with a
  // foot of two buttons, and the content is tall, so this view also shows blocks passing under the
  // foot. `QrPlace` at the end stands for a code that isn't there, next to a real `QrCard`.
  return (
    <PeoplePage
      title="Invite to a circle with rather a long name"
      onBack={nothing}
      right={<RoundIcon label="Share" icon={(color) => <GShare size={17} color={color} />} />}
      fade
      foot={
        <>
          <PButton label="Send the link" />
          <PButton label="Later" kind="link" />
        </>
      }
    >
      <Headline lead="Bring" tail="somebody in." sub="Whoever has the code can ask to join. You decide who does." />
      <EmphasisCard style={{ marginTop: pgap.card, alignItems: 'center' }}>
        <PKicker style={{ marginBottom: pgap.hair }}>Invite code</PKicker>
        <CodeText code="AB12CD" label="A B 1 2 C D" />
        <CountdownPill>23:59:08 left</CountdownPill>
        <CardBody>The code changes once a day, and whenever somebody leaves the circle.</CardBody>
      </EmphasisCard>
      <Pair style={{ marginTop: pgap.qr }}>
        <PButton small kind="raised" label="Copy" icon={<GCopy color={p.text} />} />
        <PButton small kind="raised" label="Share" icon={<GShare color={p.text} />} />
      </Pair>
      <PlainCard style={{ marginTop: pgap.cards, flexDirection: 'row', gap: pgap.qr }}>
        <QrCard value="https://velmora.test/j/AB12CD" label="QR code for AB12CD" />
        <View style={{ flex: 1 }}>
          <PKicker text>Or scan</PKicker>
          <Said style={{ marginTop: pgap.note }}>Hold it up to the other phone.</Said>
        </View>
      </PlainCard>
      <View style={{ marginTop: pgap.cards, alignItems: 'center' }}>
        <QrPlace />
      </View>
    </PeoplePage>
  );
}

function PersonPage() {
  // Turns a glyph into the icon function that tiles and rows expect: `glyph(GCall, 17)` gives a
  // function that draws `GCall` at 17 in whatever colour the tile passes. Without a size the glyph
  // gets `undefined` and uses its own default. The inner function has a name because it draws
  // elements like a component does.
  const glyph = (Glyph: typeof GCall, size?: number) =>
    function icon(color: string) {
      return <Glyph color={color} size={size} />;
    };
  // Shows the tiles in their different states side by side: one primary, one disabled and two
  // plain. The "Activity" value is long enough to need more than one line, and "Battery" is marked
  // `absent`, so a missing value can be compared with present ones.
  return (
    <PeoplePage title="Ada">
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 14 }}>
        <Face size={52} name="Ada" tone="sage" ringed />
        <View style={{ flex: 1, gap: pgap.hair }}>
          <PKicker plain>In two circles with you</PKicker>
          <BigName>Ada of the long evenings</BigName>
        </View>
      </View>
      <View style={{ flexDirection: 'row', marginTop: pgap.tiles }}>
        <ActionTile primary label="Message" icon={glyph(GMessage)} />
        <ActionTile label="Call" icon={glyph(GCall)} />
        <ActionTile label="Video" icon={glyph(GVideo)} disabled />
        <ActionTile label="Check-in" icon={glyph(GCheckIn)} />
      </View>
      <GroupCard status style={{ marginTop: pgap.card }}>
        <StatusRow icon={glyph(GPin)} label="Place" value="At home, 2.5 km away" />
        <StatusRow
          icon={glyph(GActivity)}
          label="Activity"
          value="Walking since a quarter past three in the afternoon"
        />
        <StatusRow icon={glyph(GBattery)} label="Battery" value="Not shared" absent />
        <StatusRow icon={glyph(GBirthday)} label="Birthday" value="4 May" />
      </GroupCard>
      <SectionTitle title="Do something" />
      <Pair style={{ marginTop: pgap.section }}>
        <QuickTile label="Schedule a call" icon={glyph(GCall, 17)} />
        <QuickTile label="Games" icon={glyph(GGames)} />
      </Pair>
      <Pair style={{ marginTop: pgap.pair }}>
        <QuickTile label="Watch together" icon={glyph(GVideo)} />
        <QuickTile label="Invite" icon={glyph(GPerson)} />
      </Pair>
    </PeoplePage>
  );
}

function PersonInASheet() {
  // The circles page lies underneath so that the sheet has something to cover. The sheet's layer
  // fills the outer view, which needs `flex: 1` to have a height at all.
  return (
    <View style={{ flex: 1 }}>
      <CirclesPage />
      <View style={StyleSheet.absoluteFill}>
        <Sheet soft closeButton={false} onClose={nothing} style={personSheetStyle(useDev2())}>
          <BigName centre>Ada</BigName>
          <GroupCard status style={{ marginTop: pgap.sheet }}>
            <StatusRow icon={(color) => <GPin color={color} />} label="Place" value="At home" />
            <StatusRow icon={(color) => <GBattery color={color} />} label="Battery" value="Not shared" absent />
          </GroupCard>
        </Sheet>
      </View>
    </View>
  );
}

function FacesPage() {
  const p = useDev2();
  // `as const` keeps 'row' and 'wrap' as literal types; as plain strings they wouldn't fit the
  // style type.
  const row = { flexDirection: 'row', alignItems: 'center', flexWrap: 'wrap', gap: 10, marginBottom: 16 } as const;
  // Object keys are strings, so '30' becomes 30 again. Whole-number keys come in rising order,
  // which lines the faces up from 30 to 80, and a new entry in `faceSizes` shows up here by
  // itself.
  const sizes = Object.keys(faceSizes).map(Number) as FaceSize[];
  // After the two rows of sizes come the special cases: an emoji as initial, a blank name, one's
  // own face with and without ring, and stacks on the page colour. The counts have one, two and
  // three digits to show how the badge grows. The headlines at the end lack one half each, first
  // the lead and then the tail.
  return (
    <PeoplePage title="Faces">
      <View style={row}>
        {sizes.map((size) => (
          <Face key={size} size={size} name="Ada" tone="sage" />
        ))}
      </View>
      <View style={row}>
        {sizes.map((size) => (
          <Face key={size} size={size} name=" ben" tone="rose" ringed />
        ))}
      </View>
      <View style={row}>
        <Face size={40} name="🌻 Cleo" tone="sand" />
        <Face size={40} name=" " />
        <Face size={40} name="Me" you />
        <Face size={40} name="Me" you ringed />
        <Face size={40} name="Dan" tone="ink" ring={p.accent.base} />
        <FaceStack people={people} size={34} overlap={10} ring={p.page} />
        <FaceStack people={people} size={40} overlap={12} max={4} />
      </View>
      <View style={row}>
        {[1, 42, 120].map((count) => (
          <CountBadge key={count} count={count} />
        ))}
      </View>
      <LoadingRows rows={3} />
      <Headline lead="" tail="Alone." />
      <Headline lead="Light only" />
      <BigName centre>{long}</BigName>
    </PeoplePage>
  );
}
