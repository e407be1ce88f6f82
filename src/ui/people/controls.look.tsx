/*
 * Sets out the people screens' controls on four sample pages: buttons, pills, rows and inputs.
 * Each page is exported twice, once by itself and once through inRoom, from a single component, so
 * both show the same samples. Most samples have fixed values and handlers that do nothing; the
 * rows and inputs pages keep a little state so that some controls answer to a press or to typing.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { inRoom } from '@/testing/lookPage';
import { AskLink } from './AskLink';
import { GroupCard, Pair } from './cards';
import { CodeBoxes } from './CodeBoxes';
import { Face } from './Face';
import { Field } from './Field';
import { GArrow, GCallSmall, GGames, GMessage, GPlus, GShare } from './glyphs';
import { PButton } from './PButton';
import { PeoplePage } from './PeoplePage';
import { pgap } from './pgap';
import { PPill } from './PPill';
import { RoundAction } from './RoundButton';
import { Row } from './Row';
import { AdminTools } from './rows';
import { Segmented } from './Segmented';
import { FinePrint, RowTag, Said, SectionTitle } from './texts';
import { ToggleRow } from './ToggleRow';

/**
 * Serves as a handler where a control needs one, and as the executor of a promise that is never
 * settled.
 */
const nothing = () => {};
/**
 * 180 letters without a space, so there is no word boundary to wrap at: it shows how a label is
 * cut or squeezed.
 */
const long = 'Ann'.repeat(60);

export const Buttons = () => <AllButtons />;
/**
 * Takes the component itself, not an element, so that inRoom decides where it is rendered and
 * which palette its useDev2 finds.
 */
export const ButtonsInARoom = () => inRoom(AllButtons);
export const Pills = () => <AllPills />;
export const PillsInARoom = () => inRoom(AllPills);
export const Rows = () => <AllRows />;
export const RowsInARoom = () => inRoom(AllRows);
export const Inputs = () => <AllInputs />;
export const InputsInARoom = () => inRoom(AllInputs);

/**
 * Shows each surface kind beside a busy button of the same kind, then the special cases:
 * onboarding with a trailing arrow, disabled and busy at once, small ones, labels too long for
 * their button, and links. The list of kinds is written out by hand, so a kind added to PButton
 * has to be added here as well; the compiler won't ask for it.
 */
function AllButtons() {
  // Icons are coloured here by the page, which is why the primary sample picks onAccent and the
  // others the text colour.
  const p = useDev2();
  const column = { gap: 10 };
  return (
    <PeoplePage title="Buttons" onBack={nothing}>
      <View style={column}>
        {(['primary', 'raised', 'danger', 'destroy', 'glass', 'sunken'] as const).map((kind) => (
          <Pair key={kind}>
            <PButton
              label={kind}
              kind={kind}
              onPress={nothing}
              icon={<GShare color={kind === 'primary' ? p.onAccent : p.text} />}
            />
            <PButton label="Busy" kind={kind} busy />
          </Pair>
        ))}
      </View>
      <View style={[column, { marginTop: 20 }]}>
        <PButton label="Begin" onboarding trailing={<GArrow color={p.onAccent} />} />
        <PButton label="Not now" disabled busy />
        <Pair>
          <PButton small label="Accept" icon={<GPlus size={16} color={p.onAccent} />} />
          <PButton small label="Decline" kind="raised" />
        </Pair>
        <PButton label="Ask the people of this circle for their phone numbers" kind="raised" />
        <PButton small label={long} />
        <PButton label="I have a code" kind="link" />
        <PButton label="Leave this circle" kind="linkWarning" />
        <PButton label="Not now" kind="link" disabled />
      </View>
    </PeoplePage>
  );
}

/**
 * Crosses three sizes with seven kinds, which makes 21 pills, and adds single ones for an icon,
 * the disabled state, a smaller font and an overlong label.
 */
function AllPills() {
  const p = useDev2();
  // Makes a promise that doesn't settle, so a pill stays busy after its first press and its dimmed
  // look can be studied. To get it back, the page has to be mounted again.
  const forever = () => new Promise(nothing);
  // Wraps, as seven pills in a line may be wider than a phone.
  const row = { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginBottom: 20 } as const;
  return (
    <PeoplePage title="Pills">
      {(['sm', 'md', 'lg'] as const).map((size) => (
        <View key={size} style={row}>
          {(['accent', 'sunken', 'outline', 'destroy', 'wash', 'raised', 'plain'] as const).map((kind) => (
            <PPill key={kind} label={kind} kind={kind} size={size} onPress={forever} />
          ))}
        </View>
      ))}
      <View style={row}>
        <PPill label="Invite" kind="accent" icon={<GPlus size={14} color={p.onAccent} />} />
        <PPill label="Not now" disabled />
        <PPill label="Smaller" fontSize={11} />
        <PPill label={long} />
      </View>
      <AskLink label="Ask Ada to share her battery" />
      <AskLink label="You asked Ada" done />
    </PeoplePage>
  );
}

/**
 * Puts rows in the combinations that change their layout. Ada can be pressed and has nothing at
 * the right, so she gets the arrow; Ben has a pill there instead; Cleo has both a tag and a press,
 * with tools under the line. Overlong names test the single line.
 */
function AllRows() {
  const p = useDev2();
  // Two toggles share this one value, the second one turned round. It starts as true, so "Share my
  // place" is on and "Quiet" is off; a press on either swaps both. The third toggle has a fixed
  // value and stays off.
  const [on, setOn] = useState(true);
  return (
    <PeoplePage title="Rows">
      <SectionTitle title="In this circle" count={1204} first />
      <GroupCard style={{ marginTop: pgap.row }}>
        <Row
          face={<Face size={34} name="Ada" tone="sage" />}
          title="Ada"
          sub="In 2 circles with you"
          onPress={nothing}
        />
        <Row
          lit
          face={<Face size={34} name="Ben" tone="rose" />}
          title="Ben"
          sub="Has just come"
          subAccent
          right={<PPill label="Say hello" kind="wash" />}
        />
        <Row face={<Face size={34} name={long} tone="sand" />} title={long} sub={long} onPress={nothing} />
        <Row title="A plain row" variant="plain" onPress={nothing} />
      </GroupCard>
      <SectionTitle title="Members" />
      <GroupCard style={{ marginTop: pgap.row }}>
        <Row
          variant="member"
          face={<Face size={40} name="Cleo" tone="gold" ringed />}
          title="Cleo"
          sub="Since March"
          right={<RowTag>Admin</RowTag>}
          onPress={nothing}
        >
          <AdminTools>
            <PPill label="Make a member" />
            <PPill label="Hand over" />
            <PPill label="Remove" kind="outline" />
          </AdminTools>
        </Row>
        <Row
          variant="member"
          face={<Face size={40} name="Dan" you />}
          title="You"
          right={
            <View style={{ flexDirection: 'row', gap: 8 }}>
              <RoundAction label="Message" icon={(color) => <GMessage size={15} color={color} />} />
              <RoundAction label="Call" icon={(color) => <GCallSmall color={color} />} disabled />
            </View>
          }
        />
      </GroupCard>
      <GroupCard status style={{ marginTop: pgap.block }}>
        <ToggleRow label="Share my place" sub="With everybody in this circle" value={on} onChange={setOn} />
        <ToggleRow label="Quiet" value={!on} onChange={() => setOn(!on)} />
        <ToggleRow label={long} sub={long} value={false} onChange={nothing} />
      </GroupCard>
      <GGames color={p.faint} />
    </PeoplePage>
  );
}

/**
 * Only the first row of code boxes and the segments are tied to state. The other code boxes have
 * fixed values and ignore typing, which keeps a full and a faulty code in view. The plain fields
 * start from a default value and then keep their own text.
 */
function AllInputs() {
  // Starts partly filled, so that filled and empty boxes show side by side.
  const [code, setCode] = useState('AB');
  // The union becomes the Key of Segmented, so an item with another key would not compile. It
  // starts on the middle one of the three.
  const [kind, setKind] = useState<'a' | 'b' | 'c'>('b');
  return (
    <PeoplePage title="Inputs">
      <View style={{ gap: 14 }}>
        <CodeBoxes value={code} onChange={setCode} autoFocus />
        <CodeBoxes value="AB12CD" onChange={nothing} />
        <CodeBoxes value="QWM" onChange={nothing} error />
        <Said error centre>
          This code is no longer good.
        </Said>
        <Field placeholder="Their name" accessibilityLabel="Name" />
        <Field defaultValue="Ada" accessibilityLabel="Name" />
        <Field big defaultValue="Sunday people" accessibilityLabel="Name of the circle" />
        <Field code defaultValue="AB1-2CD" accessibilityLabel="Code" />
        <Segmented
          value={kind}
          onChange={setKind}
          items={[
            { key: 'a', label: 'Family' },
            { key: 'b', label: 'Friends' },
            { key: 'c', label: 'Somebody else' },
          ]}
        />
        <FinePrint>Only the people in the circle can see what you share with it.</FinePrint>
      </View>
    </PeoplePage>
  );
}
