/*
 * Shows the round actions, the controls of a call, the progress rings and the calendar with fixed
 * samples. The buttons share a handler from the samples and nothing here changes state, so the
 * section looks the same until it is mounted on another day.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  Calendar,
  CallControls,
  IconAction,
  IconBubble,
  IconCamera,
  IconCheck,
  IconFlip,
  IconMicOff,
  IconMore,
  IconPhone,
  IconPlus,
  IconSpeaker,
  IconVideo,
  ProgressRing,
  space,
  useDev2,
} from '@/ui/dev2';
import { none } from './samples';
import { Row, Section } from './Section';

/**
 * Only "mute" is marked active, so both looks of a control stand side by side. The list is built
 * once, outside the component, and keeps its identity between renders.
 */
const controls = [
  { key: 'mute', label: 'Mute', Icon: IconMicOff, active: true },
  { key: 'speaker', label: 'Speaker', Icon: IconSpeaker },
  { key: 'camera', label: 'Camera', Icon: IconCamera },
  { key: 'flip', label: 'Flip', Icon: IconFlip },
  { key: 'add', label: 'Add', Icon: IconPlus },
  { key: 'more', label: 'More', Icon: IconMore },
].map(({ Icon, ...control }) => ({
  ...control,
  // A function of the colour, so that whoever draws the control decides it and not this list.
  icon: (colour: string) => <Icon color={colour} />,
  onPress: none,
}));

/** The month stays, so that the page looks the same all year; the day is today's. */
const MONTH = { year: 2026, month: 10 };

export function Calls() {
  const { text, onAccent } = useDev2();
  // Months count from 0, so 10 is November, which has 30 days. On a 31st the day would roll over
  // to 1 December, outside the month shown; the cap makes it 30. The date is worked out once, at
  // mounting.
  const [today] = useState(() => new Date(MONTH.year, MONTH.month, Math.min(30, new Date().getDate())));
  return (
    <Section title="Actions and calls">
      <View style={styles.actions}>
        <IconAction label="Message" primary onPress={none}>
          <IconBubble color={onAccent} />
        </IconAction>
        <IconAction label="Call" onPress={none}>
          <IconPhone color={text} />
        </IconAction>
        <IconAction label="Video" round onPress={none}>
          <IconVideo color={text} />
        </IconAction>
        <IconAction label="Check-in" onPress={none}>
          <IconCheck size={18} color={text} />
        </IconAction>
      </View>
      <CallControls controls={controls} onEnd={none} />
      <Row>
        <ProgressRing progress={0.62} label="62%" sub="done" />
        <ProgressRing progress={0.3} label="30" size={72} stroke={6} />
      </Row>
      <Calendar {...MONTH} today={today} dots={new Set([3, 14, 21])} picked={14} onPick={none} />
    </Section>
  );
}

const styles = StyleSheet.create({ actions: { flexDirection: 'row', gap: space.g8 } });
