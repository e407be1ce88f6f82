/*
 * Shows rows, fields and codes as pages to look at, each exported plain and again through
 * `inRoom`. Ordinary samples stand beside awkward ones: a missing row, an empty group, endless
 * words and a code that is too long. Only the first set of code boxes keeps its value in state
 * here; the other handlers do nothing.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { inRoom, LookPage } from '@/testing/lookPage';
import { Accordion } from './Accordion';
import { AddTile } from './AddTile';
import { CodeBoxes } from './CodeBoxes';
import { CodeCard } from './CodeCard';
import { IconBell, IconKey, IconLock } from './icons';
import { Input } from './Input';
import { ListGroup } from './ListGroup';
import { ListRow } from './ListRow';
import { Toggle } from './Toggle';

const none = () => {};
const endless = 'Ann'.repeat(60);

export const Lists = () => <AllLists />;
export const ListsInARoom = () => inRoom(AllLists);
export const Fields = () => <AllFields />;
export const FieldsInARoom = () => inRoom(AllFields);
export const Codes = () => <AllCodes />;
export const CodesInARoom = () => inRoom(AllCodes);

function AllLists() {
  const { muted, accent } = useDev2();
  // The `null` between two rows is what a condition leaves when it omits a row, and 'Nothing' is a
  // group without children. The switch gets a fixed `true`, so a press doesn't turn it off.
  return (
    <LookPage>
      <ListGroup title="This circle">
        <ListRow title="Notifications" sub="Off" icon={<IconBell color={muted} />} onPress={none} />
        {null}
        <ListRow title="Invite" icon={<IconKey color={accent.text} />} accent value="2 left" onPress={none} />
        <ListRow
          title="Lock"
          icon={<IconLock color={muted} />}
          trailing={<Toggle value label="Lock" onChange={none} />}
        />
        <ListRow title="Only words" sub="Nothing happens when it is pressed" dim />
        <ListRow title="Leave the circle" danger onPress={none} />
        <ListRow title={endless} sub={endless} value={endless} icon={<IconBell color={muted} />} onPress={none} />
      </ListGroup>
      <ListGroup title="Nothing" />
      <Accordion
        items={[
          {
            title: 'Who sees my place?',
            body: <DText>The people of your circles, and only while you share it.</DText>,
          },
          { title: 'What happens to a moment after a day, and can I keep it?', body: <DText>It goes.</DText> },
        ]}
      />
    </LookPage>
  );
}

function AllFields() {
  // Fields start from `defaultValue`, so they can be typed in without state. The braces around the
  // two lines matter: in a plain quoted attribute, JSX would take `\n` as two characters.
  return (
    <LookPage>
      <Input label="Name" placeholder="What others call you" />
      <Input label="Focused" defaultValue="Ada" autoFocus />
      <Input label="Wrong" defaultValue="Ada Lind" error="That name is taken." />
      <Input label="Big" defaultValue="Dinner on Saturday" big />
      <Input label="Long" defaultValue={endless} />
      <Input label="Several lines" defaultValue={'Bring cheese.\nAnd bread.'} multiline />
    </LookPage>
  );
}

function AllCodes() {
  // Starts with three characters, to show filled and empty boxes side by side. Further down,
  // '4807215' has one digit more than the six boxes drawn when no `length` is given.
  const [code, setCode] = useState('AB1');
  return (
    <LookPage>
      <CodeBoxes value={code} onChange={setCode} letters autoFocus />
      <CodeBoxes value="" onChange={none} length={4} label="PIN" />
      <CodeBoxes value="4807215" onChange={none} />
      <CodeBoxes value="WMWMWMWM" onChange={none} length={8} letters />
      <CodeCard code="K7MP2X" expiresIn="12 minutes" onShare={none} onCopy={none} />
      <CodeCard code="482" kicker="Say this" onCopy={none} />
      <View style={{ flexDirection: 'row', gap: 12 }}>
        <View style={{ flex: 1 }}>
          <AddTile label="Add a date" onPress={none} />
        </View>
        <View style={{ flex: 1 }}>
          <AddTile label="Add somebody who isn't here yet" onPress={none} />
        </View>
      </View>
    </LookPage>
  );
}

// The anchors hold the pattern to a whole name. Its last part fits the endless row, whose title
// and sub are joined by a comma.
Lists.shortNames = /^(Lock|Invite|(Ann)+, (Ann)+)$/; // a row is called by its title; what is set now is its value
