/*
 * Sets out the date fields, steppers, rolling numbers and calendar sheets in chosen states, to be
 * looked at. Each exported component is one scene, drawn on the padded `Ground`, and two of them
 * sit inside a `CouplesRoom` to show the same parts in its theme. `Fields` keeps real state and
 * can be played with; the sheets drawn on their own have handlers that do nothing, so they stay
 * open.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { CouplesRoom } from '@/design/theme/stages';
import { useTheme } from '@/design/theme/ThemeContext';
import { CalendarSheet } from './CalendarSheet';
import { Countdown, RollingClock } from './clocks';
import { DateField } from './DateField';
import { keyOfDate } from '@/dayKey';
import { RollingNumber } from './RollingNumber';
import { Stepper } from './Stepper';

const none = () => {};
const today = keyOfDate(new Date());
/**
 * Ninety seconds from when the module loads, not from when the scene is drawn.
 */
const soon = Date.now() + 90_000;

export function Fields() {
  const { c } = useTheme();
  // Shared by the fields below. The first one is given no value, so it keeps its placeholder even
  // after a pick there, which shows up in the other two.
  const [day, setDay] = useState<string | null>('2025-09-24');
  const [time, setTime] = useState({ hour: 19, minute: 30 });
  // One step below its `max` of 10, so a single press both adds a second digit and disables the
  // button.
  const [count, setCount] = useState(9);
  return (
    <Ground>
      <DateField label="Day" onChange={setDay} />
      <DateField label="Day" value={day} onChange={setDay} />
      <DateField
        label="Day and time"
        value={day}
        onChange={setDay}
        time={{ ...time, onChange: (hour, minute) => setTime({ hour, minute }) }}
      />
      <Stepper label="People" value={count} onChange={setCount} max={10} />
      <Stepper label="Year" unit="years old" value={30} onChange={none} max={30} />
      <RollingNumber value={10_000} variant="display.hero" rollIn />
      <RollingNumber value={`${count} of 12 left, which is a sentence of its own and too long for a line`} />
      <RollingNumber value="none" color={c['gold.text']} />
      <RollingClock seconds={3725} variant="display.1" />
      <Countdown until={soon} variant="display.2" />
    </Ground>
  );
}

export const Calendar = () => (
  <Ground>
    <CalendarSheet label="Birthday" value="2024-06-12" limits={{}} onPick={none} onClose={none} />
  </Ground>
);

/**
 * With no value and today as `min`, it opens on the current month with the way back disabled.
 * Minute 45 is the last one for steps of 15.
 */
export const CalendarWithTime = () => (
  <Ground>
    <CalendarSheet
      label="Day and time"
      limits={{ min: today }}
      time={{ hour: 19, minute: 45, minuteStep: 15, onChange: none }}
      onPick={none}
      onClose={none}
    />
  </Ground>
);

/**
 * June 2025 starts on a Sunday, so in weeks that begin on Monday its 30 days touch six rows. The
 * long label has to wrap in the head, and at 0:00 neither stepper can go down.
 */
export const SixWeeksInARoom = () => (
  <CouplesRoom shared="ocean">
    <Ground>
      <CalendarSheet
        label="The day that everything began for the two of us, as far as we remember"
        value="2025-06-30"
        limits={{ max: '2025-06-30' }}
        time={{ hour: 0, minute: 0, onChange: none }}
        onPick={none}
        onClose={none}
      />
    </Ground>
  </CouplesRoom>
);

export const FieldsInARoom = () => (
  <CouplesRoom shared="ocean">
    <Fields />
  </CouplesRoom>
);

function Ground({ children }: { children?: ReactNode }) {
  const { c } = useTheme();
  return <View style={{ flex: 1, padding: 22, gap: 16, backgroundColor: c['bg.page'] }}>{children}</View>;
}
