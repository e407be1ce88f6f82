/*
 * Sets out the kit's pieces in sample screens with fixed content, so that their looks can be seen
 * together without real data. Each screen stands in the same room, built from the theme's scope,
 * the stage, a target for the way back and the screen itself. Cards, controls and plans come
 * twice, in the room's own colour and in ocean, each pair from one inner component. Handlers do
 * nothing, except where a piece needs a value that changes. Some exports carry a pattern as a
 * property on the component function.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { ACCENTS, accentInk } from '@/design/tokens/accents';
import { BackTarget } from '@/ui/back';
import { IconHeart } from '@/ui/dev2/icons';
import { StatusStrip } from './headers';
import { RoomGear } from './headerButtons';
import { RoundPlay } from './buttons';
import * as kit from './index';

/**
 * For pieces that need a handler while a press has nothing to change.
 */
const nothing = () => {};
/**
 * Its 44 characters push titles past one line. In the header away from the chat, at 9 a letter and
 * normal font size, it needs 396. Where the names have a row of their own, a window 390 wide
 * leaves 390 - 99 = 291; three quarters of 396 is 297, so the title takes two lines.
 */
const long = 'Maximiliana Fernandes da Silva e Albuquerque';

/**
 * The type is read off the component's props, because the kit's index exports the component
 * without its person type.
 */
const ada: Parameters<typeof kit.PairHex>[0]['person'] = { name: 'Ada' };
/**
 * `as const` keeps the tone the literal 'sage'; without it the type would widen to string.
 */
const noor = { name: 'Noor', tone: 'sage' } as const;

/** In the room's own colour, or in another one. */
const Room = ({ shared = 'garnet', children }: { shared?: string; children: ReactNode }) => (
  <Dev2Scope variant="room" shared={shared}>
    <kit.RoomStage shared={shared}>
      <BackTarget value={nothing}>
        <kit.RoomScreen>{children}</kit.RoomScreen>
      </BackTarget>
    </kit.RoomStage>
  </Dev2Scope>
);

/**
 * Wraps, so that small pieces set side by side go on to a next line on a narrow screen.
 */
const Side = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 12, alignItems: 'center' }}>{children}</View>
);

/**
 * What both home headers need, spread first so that each use adds its own title and place.
 * `onPlace` does nothing, so a pressed tab leaves the place as it was given.
 */
const home = {
  me: ada,
  partner: noor,
  onTitle: nothing,
  onAudio: nothing,
  onVideo: nothing,
  onPlace: nothing,
  menu: [{ key: 'info', title: 'Couples info', onPress: nothing }],
};

export function Headers() {
  // The home headers come once with short names and once with the long one. The long title in the
  // second of them has no short form, so it is shown in full even where it counts as cut. The
  // places differ on purpose of layout: the hero belongs to the chat, the other header to the
  // rest.
  return (
    <Room>
      <kit.RoomHero {...home} lead="Ada and" tail="Noor" sub="Noor · Home · 54%" place="chat" strip={<Strip />} />
      <kit.RoomHero {...home} lead={long} tail="Noor" place="chat" sub={`${long} · Home · 54%`} />
      <kit.RoomHeader {...home} title="Ada and Noor" place="games" sub="Noor · Paused" />
      <kit.RoomHeader {...home} title={long} place="plan" callsDisabled />
      <kit.CentredHeader title="New memory" />
      <kit.SubHeader title="Secret chat" subtitle="Only on these two phones" />
      <kit.SubHeader title={long} subtitle={`${long} ${long}`} />
    </Room>
  );
}

// Matches the end of the label on the names' button, as in "Ada and Noor: couples info". If the
// headers word that label differently, this has to follow.
Headers.shortNames = /: couples info$/; // the line under the title changes by the minute

/**
 * The strip joins lead, strong and tail with nothing between them, so the spaces and dots have to
 * be part of the words. The label says the same as one sentence, with the distance, for those who
 * hear it.
 */
const Strip = () => (
  <StatusStrip
    lead="Noor · "
    strong="At home"
    tail=" · Calm"
    live
    figure="1.5"
    unit="km"
    label="Noor: At home, Calm, 1.5 km away"
    onPress={nothing}
  />
);

export const CardsAndRows = () => <Cards />;
export const CardsAndRowsInOcean = () => <Cards shared="ocean" />;

// Tied to the start only, so it matches whatever detail follows the title. It repeats words used
// below and has to change with them.
CardsAndRows.shortNames = /^(Add a memory|Maximiliana)/; // called by their titles alone

/**
 * Without `shared` the undefined is passed on, and the default of the room turns it into garnet.
 * The same holds for the controls and the plans.
 */
function Cards({ shared }: { shared?: string }) {
  // Rows and tiles appear in the states that change their layout: with and without an icon, with
  // text too long for a line, as the last of a list, and with a control at the end. The lock's
  // toggle stays on, as its value is fixed.
  return (
    <Room shared={shared}>
      <kit.RoomBody gap={12}>
        <Side>
          {(['hero', 'info', 'row', 'header', 'mini'] as const).map((size) => (
            <kit.PairHexes key={size} me={ada} partner={noor} size={size} />
          ))}
        </Side>
        <kit.RoomEmphasis>
          <kit.FieldKicker>Today</kit.FieldKicker>
          <kit.DateTitle>What would you do with a free week?</kit.DateTitle>
          <kit.RoomNote>Noor has answered. You see it once you have answered, too.</kit.RoomNote>
        </kit.RoomEmphasis>
        <kit.RoomSection title="Memories" action="See all" onAction={nothing} top={8} />
        <kit.RoomList>
          <kit.RoomRow icon={<IconHeart color="#D99AD6" />} title="Since" detail="12 June 2018" onPress={nothing} />
          <kit.RoomRow title="Lock this room" right={<kit.RoomToggle label="Lock" value onChange={nothing} />} />
          <kit.RoomRow title={long} detail={`${long}, ${long}`} onPress={nothing} />
          <kit.RoomRow title="Leave the room" danger last onPress={nothing} />
        </kit.RoomList>
        <kit.RoomList>
          <kit.MediaRow
            thumb={<kit.ProgressThumb progress={0.4} />}
            title="A film about two people"
            sub="Halfway through"
            right={<RoundPlay label="Play" onPress={nothing} />}
          />
          <kit.MediaRow thumb={<kit.IdeaThumb />} title={long} sub={`${long}, ${long}`} last onPress={nothing} />
        </kit.RoomList>
        <kit.ProgressLine progress={0.6} />
        <kit.DashedAdd large title="Add a memory" detail="A photo, a note or a day" onPress={nothing} />
        <kit.DashedAdd title="Add a date" onPress={nothing} />
      </kit.RoomBody>
    </Room>
  );
}

export const Controls = () => <AllControls />;
export const ControlsInOcean = () => <AllControls shared="ocean" />;

// Tied at both ends, so it covers this one pair of colours. It stops matching as soon as either of
// them changes.
ControlsInOcean.closeInks = /^#2f5fa8 on #dcd4d6$/; // a tag on the grey of the light room

function AllControls({ shared }: { shared?: string }) {
  // The controls keep no choice themselves, so it is held here. Some values are shared: both
  // answer switches show one answer and both fields one text, so a change in one appears in the
  // other.
  const [tab, setTab] = useState('both');
  const [answer, setAnswer] = useState<string | null>('yes');
  const [colour, setColour] = useState<string>('garnet');
  const [text, setText] = useState('');
  // Two toggles run on this value. The second shows its opposite and turns round what it reports:
  // while this is true it is off, and a press reports true, which sets this to false, so both
  // move.
  const [isOn, setOn] = useState(true);
  // The keys are plain strings here, not literals, which is why the answer's state is typed as
  // string or null.
  const answers = [
    { key: 'yes', label: 'Yes' },
    { key: 'no', label: 'Not today' },
  ];
  // The swatches take the dark base of each accent whatever the theme, from the tokens'
  // `accentInk` and not from the room's function of that name. They are radios, so the view round
  // them is the radio group that they belong to.
  return (
    <Room shared={shared}>
      <kit.RoomBody gap={12}>
        <kit.RoomButton label="Keep this memory" onPress={nothing} />
        <kit.RoomButton label="Keeping" busy onPress={nothing} />
        <kit.RoomButton label="Not yet" disabled onPress={nothing} />
        <kit.RoomButton label="Maybe later" variant="quiet" onPress={nothing} />
        <kit.RoomButton label="Leave the room" variant="leave" onPress={nothing} />
        <kit.RoomButton label="Leaving" variant="leave" busy onPress={nothing} />
        <Side>
          <kit.TextAction label="Skip this one" onPress={nothing} />
          <kit.PillAction label="Change" onPress={nothing} />
          <RoomGear onPress={nothing} />
          <kit.RoomToggle label="One" value={isOn} onChange={setOn} />
          <kit.RoomToggle label="Its opposite" value={!isOn} onChange={(on) => setOn(!on)} />
          <kit.RoomToggle label="Disabled" value disabled onChange={nothing} />
        </Side>
        <kit.RoomSegments
          items={[
            { key: 'both', label: 'Both' },
            { key: 'mine', label: 'Mine' },
            { key: 'theirs', label: 'Theirs' },
          ]}
          value={tab}
          onChange={setTab}
        />
        <kit.AnswerSwitch items={answers} value={answer} onChange={setAnswer} />
        <kit.AnswerSwitch items={answers} value={answer} onChange={setAnswer} bordered />
        <Side>
          <kit.RoomChip label="Together" onPress={nothing} />
          <kit.RoomChip label="Verified" verified icon={<IconHeart size={13} color="#047857" />} />
          <kit.RoomTag label="Your turn" accent />
          <kit.RoomTag label="Done" />
        </Side>
        <View role="radiogroup" aria-label="Colour">
          <Side>
            {ACCENTS.map((accent) => (
              <kit.HexSwatch
                key={accent}
                label={accent}
                colour={accentInk(accent, 'dark').base}
                picked={accent === colour}
                onPress={() => setColour(accent)}
              />
            ))}
          </Side>
        </View>
        <View>
          <kit.FieldKicker>Title</kit.FieldKicker>
          <kit.RoomField label="Title" placeholder="What was it?" value={text} onChangeText={setText} />
        </View>
        <kit.RoomField label="Story" placeholder="What happened?" multiline value={text} onChangeText={setText} />
        <kit.RoomError>That didn’t send. Try again.</kit.RoomError>
        <kit.RoomNote center faint>
          Only the two of you see this.
        </kit.RoomNote>
        <kit.RoomSkeleton rows={2} label="Loading your couples room" />
      </kit.RoomBody>
    </Room>
  );
}

/** June 2026, which begins on a Monday, and the first days of July. */
const cells = Array.from({ length: 33 }, (_, i) => {
  // Counts 1 to 30 and begins again: index 29 gives 30, and indices 30 to 32 give 1 to 3. As those
  // days occur twice, the key is the index and not the day.
  const day = (i % 30) + 1;
  // An index is one less than its day in June, so index 11 is the 12th. That day is today, marked
  // and important at once. The 20th is picked and important, the 17th only picked, the 24th only
  // marked and the 28th only important, which shows the states both alone and combined.
  return {
    key: String(i),
    day,
    today: i === 11,
    picked: i === 16 || i === 19,
    marked: i === 11 || i === 23,
    important: [11, 19, 27].includes(i) ? ['Together'] : undefined,
    a11y: `${day} June`,
    onPress: nothing,
  };
});

export const Plans = () => <AllPlans />;
export const PlansInOcean = () => <AllPlans shared="ocean" />;

function AllPlans({ shared }: { shared?: string }) {
  const [text, setText] = useState('');
  // Drives the pills and the tiles together. Picking 'date' or 'goal' lights one of each, 'all'
  // lights no tile, and 'place' lights no pill.
  const [kind, setKind] = useState('date');
  // The count on a tile is the length of its key, 4 for 'date' and 5 for 'watch', just to have
  // figures that differ. Each tile passes the colour for its icon, so the icon is given as a
  // function. Adding an idea does nothing, so the typed words stay in the field.
  return (
    <Room shared={shared}>
      <kit.RoomBody gap={12}>
        <Side>
          {['all', 'date', 'goal'].map((key) => (
            <kit.PickPill key={key} label={key} picked={key === kind} onPress={() => setKind(key)} />
          ))}
        </Side>
        <kit.MonthCard label="June 2026" onPrev={nothing} onNext={nothing} cells={cells} />
        <kit.RoomCard>
          <kit.DateClock>19:30</kit.DateClock>
          <kit.DateTitle>Dinner where we first met</kit.DateTitle>
          <kit.PlaceLine place={`The little place by the river, ${long}`} />
          <kit.GoingRow partner={noor} line="Noor is going" going />
        </kit.RoomCard>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 10 }}>
          {['date', 'goal', 'place', 'watch', 'gift', 'other'].map((key) => (
            <kit.IdeaTile
              key={key}
              label={key}
              count={key.length}
              picked={key === kind}
              icon={(colour) => kit.kindGlyph(key, colour, 16)}
              onPress={() => setKind(key)}
            />
          ))}
        </View>
        <kit.QuickAdd label="New idea" placeholder="Add an idea" value={text} onChangeText={setText} onAdd={nothing} />
        <kit.KindTile kind="goal" style={{ height: kit.memoryTile.day, borderRadius: 16 }} />
      </kit.RoomBody>
    </Room>
  );
}
