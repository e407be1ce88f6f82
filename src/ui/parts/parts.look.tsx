/*
 * Lays out the shared buttons, rows and fields in their various states on two pages, to be looked
 * at. The looks all come from one hook that reads the palette, so each page shows the parts in the
 * colours of the theme around it. The presses do nothing, and only the text of the fields is kept
 * as state.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { dev2Text } from '@/design/type/dev2Text';
import { LookPage } from '@/testing/lookPage';
import { IconChevron, IconHeart, IconPlus, IconSend } from '../dev2/icons';
import { PillButton } from './PillButton';
import { RoundButton } from './RoundButton';
import { Row } from './Row';
import { TextField } from './TextField';

const nothing = () => {};
/**
 * Longer than a small phone is wide, to show what each part does with words that don't fit.
 */
const long = 'What happens when there is much more to say than fits on a single line of a small phone';

/**
 * Calling this as a plain function runs no hook, for it only returns an element. The hooks run
 * once React renders the component within.
 */
export const Buttons = () => <AllButtons />;
export const RowsAndFields = () => <AllRowsAndFields />;

/**
 * Puts small round buttons next to each other, where the page would otherwise give each a place of
 * its own.
 */
const Side = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', gap: 12, alignItems: 'center' }}>{children}</View>
);

/** One look of each, as a kit would have it. */
function useLooks() {
  // Reads the palette from context, so this must be called while rendering, and the looks are
  // built anew on each render.
  const p = useDev2();
  // The ink for whatever stands on the accent fill, shared by the pill and the round button.
  // Another fill needs another ink, as `apart` has with the plain text colour.
  const ink = p.onAccent;
  // Each key holds the look for one kind of part, with `pill` and `apart` both meant for
  // PillButton. The field has an edge for wrong text but doesn't set `shakes`, so TextField shows
  // the wrong state without moving.
  return {
    pill: { box: { backgroundColor: p.accent.base }, text: dev2Text('button'), ink },
    apart: {
      box: { backgroundColor: p.raised, minHeight: 58 },
      text: dev2Text('name'),
      ink: p.text,
      apart: true,
      press: PressScale,
    },
    round: { size: 38, box: { backgroundColor: p.accent.base }, ink },
    row: {
      box: { gap: 12, padding: 14, backgroundColor: p.raised },
      title: [dev2Text('row.title'), { color: p.text }],
      detail: [dev2Text('meta'), { color: p.muted }],
      chevron: <IconChevron color={p.text} />,
    },
    field: {
      box: { minHeight: 52, paddingHorizontal: 16, borderWidth: 1, borderRadius: 16, borderColor: p.hair.strong },
      focused: { borderColor: p.accent.base },
      wrong: { borderColor: p.warning },
      text: [dev2Text('body'), { color: p.text, paddingVertical: 12 }],
      placeholder: p.muted,
      cursor: p.accent.base,
      selection: p.accentA(0.4),
    },
  };
}

function AllButtons() {
  const { pill, apart, round } = useLooks();
  // An element is only a description, so this one can stand in several buttons at once. It takes
  // its colour from the look, to match the label.
  const send = <IconSend color={pill.ink} />;
  // The same states come with and without an icon, since an icon and a busy mark may compete for
  // the same place. The long label is tried with something before it and with something after it.
  return (
    <LookPage>
      <PillButton look={pill} label="Send" onPress={nothing} />
      <PillButton look={pill} label="Send" icon={send} onPress={nothing} />
      <PillButton look={pill} label="Sending" busy onPress={nothing} />
      <PillButton look={pill} label="Sending" icon={send} busy onPress={nothing} />
      <PillButton look={pill} label="Sent" icon={send} state="done" onPress={nothing} />
      <PillButton look={pill} label="Not yet" disabled onPress={nothing} />
      <PillButton look={pill} label={long} icon={send} onPress={nothing} />
      <PillButton look={apart} label="Start" trailing={<IconChevron color={apart.ink} />} onPress={nothing} />
      <PillButton look={apart} label={long} trailing={<IconChevron color={apart.ink} />} onPress={nothing} />
      <Side>
        <RoundButton look={round} label="Add" onPress={nothing}>
          <IconPlus color={round.ink} />
        </RoundButton>
        <RoundButton look={round} label="Adding" busy onPress={nothing}>
          <IconPlus color={round.ink} />
        </RoundButton>
        <RoundButton look={round} label="Add later" disabled onPress={nothing}>
          <IconPlus color={round.ink} />
        </RoundButton>
      </Side>
    </LookPage>
  );
}

function AllRowsAndFields() {
  const { row, field } = useLooks();
  // One text for all four fields: what is typed into one appears in the others too, which shows
  // the same words in each state at once.
  const [text, setText] = useState('');
  const input = { look: field, value: text, onChangeText: setText };
  // Borrows the cursor's colour, which is the accent, and serves both the rows and the field with
  // something at either end.
  const heart = <IconHeart color={field.cursor} />;
  // The row with a button at its end calls useLooks again inside the markup. That keeps to the
  // rules of hooks only because it is reached on each render, so it must not move into a
  // condition. The last field is multiline, so TextField leaves out the submit behaviour and
  // starts its text at the top.
  return (
    <LookPage>
      <View>
        <Row look={row} title="Only words" />
        <Row look={row} icon={heart} title="Can be pressed" detail="And has a detail" onPress={nothing} />
        <Row look={row} icon={heart} title={long} detail={long} onPress={nothing} />
        <Row
          look={row}
          title="Something at its end"
          end={<PillButton look={{ ...useLooks().pill, text: dev2Text('label') }} label="Do it" onPress={nothing} />}
        />
      </View>
      <TextField {...input} label="A name" placeholder="Their name" />
      <TextField {...input} label="An amount" placeholder="0" leading={heart} trailing={heart} />
      <TextField {...input} label="A wrong name" wrong placeholder="Their name" />
      <TextField {...input} label="A story" multiline placeholder="What happened?" />
    </LookPage>
  );
}
