import { useLayoutEffect, useState } from 'react';
import { clockText, secondsLeft } from '@/design/motion/maths';
import { RollingNumber, type RollingNumberProps } from './RollingNumber';

type Setting = Pick<RollingNumberProps, 'variant' | 'color' | 'style'>;

/** Seconds as 01:05 or 1:00:00. */
export function RollingClock({ seconds, ...rest }: Setting & { seconds: number; label?: string }) {
  return <RollingNumber {...rest} value={clockText(seconds)} />;
}

type CountdownProps = Setting & {
  /** In ms, by the phone's clock. */
  until: number;
  /** What is read out, given the seconds that are left. */
  label?: (seconds: number) => string;
};

export function Countdown({ until, label, ...setting }: CountdownProps) {
  const [now, setNow] = useState(Date.now);
  const left = secondsLeft(until, now);
  const isRunning = left > 0;
  useLayoutEffect(() => {
    if (!isRunning) return;
    const read = () => setNow(Date.now());
    read(); // the clock has stood still while nothing was left, and the old time must not show
    const timer = setInterval(read, 1000);
    return () => clearInterval(timer);
  }, [until, isRunning]);
  return <RollingClock {...setting} seconds={left} label={label?.(left)} />;
}
