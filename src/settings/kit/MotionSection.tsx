/*
 * Gathers the kit's animations into captioned tiles where each can be watched or set off by a
 * button. Every demo keeps its own small state, so trying one leaves the others alone. `Tile`
 * gives them a common frame and `Pair` a common line of buttons. Most demos work by changing a
 * value, a list or a key, and leave the motion itself to the piece they show.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  AnswerFeedback,
  Badge,
  Breathe,
  Bubble,
  Button,
  Card,
  CountRoll,
  Drift,
  driftFor,
  DText,
  Enter,
  Hex,
  IconMicOff,
  IconPlus,
  LiquidRing,
  MessageIn,
  MotionList,
  MotionRow,
  Press,
  PrismEdge,
  PrismHex,
  PulseRings,
  radius,
  RingedHex,
  shadow,
  Shimmer,
  space,
  Swap,
  SystemLine,
  useDev2,
  useFreshIds,
  useReduceMotion,
} from '@/ui/dev2';
import { none, SENDER } from './samples';
import { Row, Section } from './Section';

/** What moves, to be tried. */
export function MotionSection() {
  // Used here only to choose the sentence; it isn't handed on to the demos below.
  const isReduced = useReduceMotion();
  return (
    <Section title="Motion">
      <DText s="meta">
        {isReduced
          ? 'Reduce motion is on: loops are still, travel is instant, arrivals only fade.'
          : 'Reduce motion is off.'}
      </DText>
      <Loops />
      <Entrance />
      <Rows />
      <Messages />
      <Count />
      <Answer />
      <Light />
      <DText s="meta">
        Also moving above: every press, the toggle thumb, the pill sliding in both segmented controls, the underline
        tabs, the check-in answers and both tab bars, the chip, tile, day and code box pops, the progress ring, the
        sheet spring and the breathing centre orb.
      </DText>
    </Section>
  );
}

/**
 * The names of the sizes are also keys in `styles`, where `Tile` looks them up, so a new size
 * needs a style of the same name.
 */
type TileProps = { caption: string; size?: 'third' | 'half' | 'whole'; children: ReactNode };

/**
 * Small tiles have a stage of fixed height that centres its content, which keeps captions level
 * along a line. A whole-width tile grows with its content instead, because lists and chats change
 * height while they are tried.
 */
function Tile({ caption, size = 'half', children }: TileProps) {
  const { muted } = useDev2();
  return (
    <Card style={[styles.tile, styles[size]]}>
      <View style={size === 'whole' ? styles.wideStage : styles.stage}>{children}</View>
      <DText s="small" color={muted} style={styles.caption}>
        {caption}
      </DText>
    </Card>
  );
}

/**
 * The loops run without any input; only the press and swap tiles wait for a tap. The whole theme
 * is kept in `p` because the orb's glow is made from it, not from a single colour.
 */
function Loops() {
  const p = useDev2();
  // Each tap flips this, and `Swap` is given both glyphs at once, so it has the old and the new
  // one at hand while it changes between them.
  const [isSwapped, swap] = useState(false);
  return (
    <View style={styles.tiles}>
      <Tile caption="Pulse">
        <PulseRings />
        <RingedHex size={46} tone="you" letter="Y" />
      </Tile>
      <Tile caption="Drift 5 s and 6.5 s">
        <Row>
          <Drift duration={driftFor(0)}>
            <Hex size={36} tone="sage" letter="A" />
          </Drift>
          <Drift duration={driftFor(1)}>
            <Hex size={36} tone="rose" letter="B" />
          </Drift>
        </Row>
      </Tile>
      <Tile caption="Shimmer, for loading">
        <View style={styles.loading}>
          <Shimmer width="70%" height={10} />
          <Shimmer width="45%" height={10} />
          <Shimmer height={28} />
        </View>
      </Tile>
      <Tile caption="Breathing orb">
        <Breathe size={46} glow={shadow.orb(p)}>
          <View style={[styles.orb, { backgroundColor: p.accent.base }]} />
        </Breathe>
      </Tile>
      <Tile caption="Press">
        <Press
          accessibilityRole="button"
          accessibilityLabel="Press"
          onPress={none}
          style={[styles.square, { backgroundColor: p.accent.wash2 }]}
        />
      </Tile>
      <Tile caption="Swap">
        <Press
          accessibilityRole="button"
          accessibilityLabel="Swap"
          onPress={() => swap(!isSwapped)}
          style={[styles.orb, styles.middle, { backgroundColor: p.accent.base }]}
        >
          <Swap
            on={isSwapped}
            off={<IconMicOff size={19} color={p.onAccent} />}
            onGlyph={<IconPlus size={19} color={p.onAccent} />}
          />
        </Press>
      </Tile>
    </View>
  );
}

/**
 * Plays the entrance of four bars again on demand. Each bar gets its place in the list as `index`,
 * which is what the stagger goes by.
 */
function Entrance() {
  const { accent } = useDev2();
  // Serves as the key of the column. A new number makes React throw the column away and mount a
  // fresh one, so the bars enter again; with an unchanged key they would simply stay where they
  // are.
  const [plays, setPlays] = useState(0);
  return (
    <Tile size="whole" caption="Screen enter, staggered">
      <View key={plays} style={styles.column}>
        {(['90%', '75%', '60%', '45%'] as const).map((width, index) => (
          <Enter key={width} index={index}>
            <View style={[styles.bar, { width, backgroundColor: accent.wash2 }]} />
          </Enter>
        ))}
      </View>
      <Pair>
        <Button label="Replay" variant="secondary" small onPress={() => setPlays(plays + 1)} />
      </Pair>
    </Tile>
  );
}

/**
 * The space below a row is padding on its `MotionRow` and not a gap in the list, so it comes and
 * goes together with the row.
 */
function Rows() {
  const { tile } = useDev2();
  // `next` only goes up and is never taken from the length, so a number isn't used twice and a new
  // row can't be mistaken for one that left. From 1, 2, 3, Delete leaves 2, 3 with `next` still 4,
  // and Add gives 4, 2, 3 with `next` 5. Delete on an empty list leaves it empty. Both parts sit
  // in one state so that they change together.
  const [{ rows, next }, setRows] = useState({ rows: [1, 2, 3], next: 4 });
  return (
    <Tile size="whole" caption="List rows join and leave">
      <View>
        <MotionList>
          {rows.map((row) => (
            <MotionRow key={row} style={styles.rowGap}>
              <View style={[styles.row, { backgroundColor: tile }]}>
                <DText s="body.sm">{`Row ${row}`}</DText>
              </View>
            </MotionRow>
          ))}
        </MotionList>
      </View>
      <Pair>
        <Button
          label="Add"
          variant="secondary"
          small
          onPress={() => setRows({ rows: [next, ...rows], next: next + 1 })}
        />
        <Button label="Delete" variant="secondary" small onPress={() => setRows({ rows: rows.slice(1), next })} />
      </Pair>
    </Tile>
  );
}

/**
 * `mine` settles the side, the text and whether there is a sender: sent bubbles get `null` for it.
 */
type Message = { id: string; mine: boolean };

/**
 * Adds sample messages at the end and draws only the last four, so the tile stops growing. The
 * full list is kept: after three more there are five, and messages 2 to 5 are drawn.
 */
function Messages() {
  const [messages, setMessages] = useState<Message[]>([
    { id: '1', mine: false },
    { id: '2', mine: true },
  ]);
  const { page } = useDev2();
  // Gets the ids of all messages, not just of the four on show, so the hook sees one growing list.
  const fresh = useFreshIds(messages.map(({ id }) => id));
  // The length can serve as an id because messages are only ever added: with two in the list the
  // new one is "3". If any were removed, ids would repeat, and so would the keys of the bubbles.
  const add = (mine: boolean) => setMessages([...messages, { id: String(messages.length + 1), mine }]);
  return (
    <Tile size="whole" caption="New message bubble">
      <View style={[styles.chat, { backgroundColor: page }]}>
        {messages.slice(-4).map(({ id, mine }) => (
          <Bubble
            key={id}
            mine={mine}
            sender={mine ? null : SENDER}
            text={mine ? 'A sent one.' : 'A received one.'}
            fresh={fresh.has(id)}
          />
        ))}
        <MessageIn>
          <SystemLine text="MessageIn wraps anything else that arrives" />
        </MessageIn>
      </View>
      <Pair>
        <Button label="Receive" variant="secondary" small onPress={() => add(false)} />
        <Button label="Send" variant="secondary" small onPress={() => add(true)} />
      </Pair>
    </Tile>
  );
}

function Count() {
  // One number drives both the rolling figure and the badge. Less stops at 0, and Lots goes from 7
  // to 32, which shows the change from one digit to two.
  const [count, setCount] = useState(7);
  return (
    <Tile size="whole" caption="Rolling count">
      <View style={styles.count}>
        <CountRoll value={count} s="figure.lg" />
        <Badge count={count} large />
      </View>
      <Pair>
        <Button label="Less" variant="secondary" small onPress={() => setCount(Math.max(0, count - 1))} />
        <Button label="More" variant="secondary" small onPress={() => setCount(count + 1)} />
        <Button label="Lots" variant="secondary" small onPress={() => setCount(count + 25)} />
      </Pair>
    </Tile>
  );
}

/**
 * The keys are the possible results and also give the state its type. A further result needs an
 * entry here and a border colour in `edge`.
 */
const answers = { idle: 'Answer', right: 'Right', wrong: 'Wrong' };

function Answer() {
  const p = useDev2();
  const [result, setResult] = useState<keyof typeof answers>('idle');
  // Giving the same answer twice goes back to idle, so the feedback can be set off again. Right,
  // then Right, ends at idle; Right, then Wrong, goes straight to wrong.
  const give = (answer: 'right' | 'wrong') => setResult(answer === result ? 'idle' : answer);
  // The border colour is picked from a small table by result, so it changes in the same render as
  // the text.
  const edge = { idle: p.hair.strong, right: p.success, wrong: p.warning }[result];
  return (
    <Tile size="whole" caption="Answer feedback">
      <AnswerFeedback result={result} style={[styles.answer, { borderColor: edge }]}>
        <DText s="label">{answers[result]}</DText>
      </AnswerFeedback>
      <Pair>
        <Button label="Right" variant="secondary" small onPress={() => give('right')} />
        <Button label="Wrong" variant="secondary" small onPress={() => give('wrong')} />
      </Pair>
    </Tile>
  );
}

/**
 * The sizes here have to agree: the prism hex is as large as the hex it goes with, the liquid ring
 * fills its round box, and the prism edge has the corner radius of its square. The plain `View`
 * around the two hexes makes them one item, since the stage would otherwise lay them out as two.
 */
function Light() {
  return (
    <View style={styles.tiles}>
      <Tile size="third" caption="Liquid ring">
        <View style={styles.orb}>
          <LiquidRing size={46} />
        </View>
      </Tile>
      <Tile size="third" caption="Prism hex">
        <View>
          <Hex size={46} tone="you" letter="T" />
          <PrismHex size={46} />
        </View>
      </Tile>
      <Tile size="third" caption="Prism edge">
        <View style={styles.square}>
          <PrismEdge radius={radius.tile} />
        </View>
      </Tile>
    </View>
  );
}

/** Buttons that share a line. */
const Pair = ({ children }: { children: ReactNode }) => <View style={styles.pair}>{children}</View>;

/**
 * Tiles grow from a basis and wrap. On a line of 340 with gaps of 10, two halves need 130 + 10 +
 * 130 = 270 and fit, a third would need 410 and wraps, and the two grow to 165 each. Three thirds
 * need 290 and fit on one line. The orb is a circle because its radius of 23 is half its side of
 * 46.
 */
const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: space.g10 },
  tile: { gap: space.g10 },
  third: { flexGrow: 1, flexBasis: 90 },
  half: { flexGrow: 1, flexBasis: 130 },
  whole: {},
  stage: { height: 72, alignItems: 'center', justifyContent: 'center' },
  wideStage: { gap: space.g12 },
  caption: { textAlign: 'center' },
  loading: { alignSelf: 'stretch', gap: space.g8 },
  orb: { width: 46, height: 46, borderRadius: 23 },
  middle: { alignItems: 'center', justifyContent: 'center' },
  square: { width: 64, height: 46, borderRadius: radius.tile },
  column: { gap: space.g8 },
  chat: { gap: space.g12, padding: space.g12, borderRadius: radius.tile },
  bar: { height: 16, borderRadius: radius.xs },
  rowGap: { paddingBottom: space.g6 },
  row: { paddingVertical: space.g10, paddingHorizontal: space.g14, borderRadius: radius.tile },
  count: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.g12 },
  answer: {
    alignSelf: 'center',
    paddingVertical: space.g10,
    paddingHorizontal: space.g18,
    borderWidth: 1.5,
    borderRadius: radius.pill,
  },
  pair: { flexDirection: 'row', justifyContent: 'center', gap: space.g8 },
});
