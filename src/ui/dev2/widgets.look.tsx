/*
 * Shows calendars on one page and progress rings with call controls on another, each page both by
 * itself and through `inRoom`. The presses of the call controls do nothing; the only state is the
 * day picked in the first calendar.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { inRoom, LookPage } from '@/testing/lookPage';
import { Calendar } from './Calendar';
import { CallControls } from './CallControls';
import { IconCamera, IconFlip, IconMic, IconMicOff, IconMore, IconSpeaker } from './icons';
import { ProgressRing } from './ProgressRing';

const none = () => {};

export const Months = () => <AllMonths />;
export const MonthsInARoom = () => inRoom(AllMonths);
export const RingsAndCalls = () => <AllRingsAndCalls />;
export const RingsAndCallsInARoom = () => inRoom(AllRingsAndCalls);

function AllMonths() {
  // The 21st has a dot as well, so one day starts out with both marks at once.
  const [picked, pick] = useState(21);
  // Both calendars share these days. In August 2026 today is the 14th and the choice the 21st; in
  // February 2027 today, choice and dot all fall on the 14th, and with 28 days there is no place
  // for the 30.
  const plans = new Set([3, 14, 21, 30]);
  return (
    <LookPage>
      <Calendar year={2026} month={7} today={new Date(2026, 7, 14)} dots={plans} picked={picked} onPick={pick} />
      <Calendar year={2027} month={1} today={new Date(2027, 1, 14)} picked={14} dots={plans} />
    </LookPage>
  );
}

function AllRingsAndCalls() {
  // The rings cover the odd values: 1.4 draws as full and NaN as empty, 0.02 is a sliver in a
  // small ring, and the last label is 180 characters long. Five controls fill one row of three and
  // begin a second.
  return (
    <LookPage>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 12 }}>
        <ProgressRing progress={0.62} label="62%" sub="done" />
        <ProgressRing progress={0} label={0} sub="of 12" />
        <ProgressRing progress={1.4} label="10,000" sub="steps and a few more" />
        <ProgressRing progress={Number.NaN} label="–" />
        <ProgressRing progress={0.02} label="2%" size={64} stroke={5} />
        <ProgressRing progress={0.8} label={'Ann'.repeat(60)} />
      </View>
      <CallControls
        controls={[
          { key: 'mute', label: 'Mute', icon: (color) => <IconMicOff color={color} />, active: true, onPress: none },
          { key: 'camera', label: 'Camera', icon: (color) => <IconCamera color={color} />, onPress: none },
          { key: 'speaker', label: 'Speaker', icon: (color) => <IconSpeaker color={color} />, onPress: none },
          { key: 'flip', label: 'Turn the camera around', icon: (color) => <IconFlip color={color} />, onPress: none },
          { key: 'more', label: 'More', icon: (color) => <IconMore color={color} />, onPress: none },
        ]}
        onEnd={none}
      />
      <CallControls
        controls={[{ key: 'mute', label: 'Mute', icon: (color) => <IconMic color={color} />, onPress: none }]}
        onEnd={none}
        round
      />
    </LookPage>
  );
}
