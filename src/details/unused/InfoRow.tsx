/*
 * Builds the rows of an info screen on top of the shared glass row, along with a section heading
 * and two displays of a person's birthday. Both of these read the same birthday hook and draw
 * nothing while it gives undefined, but they differ once the answer is there: the sign line stays
 * away without a sign, whereas the birthday row says that no birthday was added.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { DText } from '@/design/type/DText';
import { useBirthday } from '@/account/birthdays/useBirthday';
import { signOf } from '@/account/birthdays/birthdayRules';
import { IconCalendar } from '@/ui/classic/icons';
import type { Icon } from '@/ui/icon';
import { birthdayAndSign } from '../birthdayAndSign';
import { useChatx, xs } from '../kit/chatx';
import { AppIcon, GlassRow } from '../kit/rows';
import { XKicker } from '../kit/texts';

type Props = {
  label: string;
  value?: string;
  detail?: string;
  onPress?: () => void;
  danger?: boolean;
  right?: ReactNode;
  icon?: Icon;
  accessibilityLabel?: string;
  last?: boolean;
};

/** A fact or a setting on an info screen. */
export function InfoRow({ detail, icon, onPress, right, danger = false, ...row }: Props) {
  // The remaining props are spread first, so the ones set below win. A chevron needs a press
  // handler and gives way to content on the right; a danger row never has one.
  return (
    <GlassRow
      {...row}
      sub={detail}
      icon={icon && <AppIcon icon={icon} danger={danger} />}
      right={right}
      danger={danger}
      chevron={onPress !== undefined && !right && !danger}
      onPress={onPress}
    />
  );
}

export const InfoKicker = ({ children }: { children: ReactNode }) => (
  <XKicker style={styles.section}>{children}</XKicker>
);

/** Somebody's sign, once it is known that they have one. */
export function SignLine({ userId, centred = false }: { userId: string; centred?: boolean }) {
  const { p } = useChatx();
  const birthday = useBirthday(userId);
  // A missing birthday short-circuits here, so signOf is only called with a real month and day.
  const sign = birthday && signOf(birthday.month, birthday.day);
  if (!sign) return null;
  return (
    <DText s="body.sm" color={p.muted} style={centred && styles.centred}>
      {sign}
    </DText>
  );
}

export function BirthdayRow({ userId, name }: { userId: string; name: string }) {
  const birthday = useBirthday(userId);
  // Leaving early on undefined keeps the "hasn't added a birthday" text from showing before there
  // is an answer.
  if (birthday === undefined) return null;
  const value = birthdayAndSign(birthday);
  return value ? (
    <InfoRow icon={IconCalendar} label="Birthday" value={value} />
  ) : (
    <InfoRow icon={IconCalendar} label="Birthday" detail={`${name} hasn't added a birthday.`} />
  );
}

const styles = StyleSheet.create({ section: { marginTop: xs.section }, centred: { textAlign: 'center' } });
