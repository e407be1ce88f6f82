/*
 * Lays out one set of owner statistics as titled sections, from totals to bars by day to crashes.
 * It keeps no state and asks for nothing: what it shows comes from `stats`, and the spans in the
 * titles come from `stats.days`, so they match the figures even while another span is being
 * chosen. Figures and crashes are each spoken as one group, with their visible parts hidden from
 * screen readers so that nothing is read twice.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SectionHead } from '@/conversation/pages/SectionHead';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { Rule } from '@/ui/classic/Rule';
import { Note } from '@/ui/classic/Said';
import { Bars } from './Bars';
import type { CrashRow, OwnerStats } from './ownerStats';

/**
 * A kind that is not listed here appears under its raw key, so a new one from the server still
 * gets its row.
 */
const KINDS: Record<string, string> = {
  friends: 'Friends',
  family: 'Family',
  couple: 'Couples',
  direct: 'One to one',
};

/** What the server has counted, section by section. */
export function Report({ stats }: { stats: OwnerStats }) {
  const { days, circles, per_day: perDay, crashes } = stats;
  // Largest first: 312 friends, 1403 direct, 188 couple and 207 family come out as direct,
  // friends, family, couple. `Object.entries` makes a new array, so the sort leaves `stats` as it
  // was.
  const kinds = Object.entries(circles).sort(([, one], [, other]) => other - one);
  return (
    <View style={styles.report}>
      <Section title="People">
        <Figure label="Accounts" value={stats.accounts} />
        <Figure label={`New in ${days} days`} value={stats.new_accounts} />
        <Figure label={`Active in ${days} days`} value={stats.active} />
      </Section>
      <Section title="Circles">
        {kinds.map(([kind, count]) => (
          <Figure key={kind} label={KINDS[kind] ?? kind} value={count} />
        ))}
        {kinds.length === 0 && <Note>None yet.</Note>}
        {stats.new_circles !== 0 && <Figure label={`New in ${days} days`} value={stats.new_circles} />}
      </Section>
      <Section title={`In ${days} days`}>
        <Figure label="Messages" value={stats.messages} />
        <Figure label="Check-ins sent" value={stats.signals_sent} />
        <Figure label="Check-ins answered" value={stats.signals_answered} />
      </Section>
      <Section title="New accounts, by day">
        <Bars label="New accounts" rows={perDay} figure="new_accounts" />
      </Section>
      <Section title="Active, by day">
        <Bars label="Active" rows={perDay} figure="active" />
      </Section>
      <Section title="Messages, by day">
        <Bars label="Messages" rows={perDay} figure="messages" />
      </Section>
      <Section title="Crashes">
        {crashes.map((crash) => (
          <Crash key={`${crash.where} ${crash.app_version} ${crash.message}`} {...crash} />
        ))}
        {crashes.length === 0 && <Note>None in this period.</Note>}
      </Section>
      <Note>Updated {stats.generated_at.slice(0, 16).replace('T', ' ')} UTC</Note>
    </View>
  );
}

function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.section}>
      <SectionHead label={title} />
      <View>{children}</View>
    </View>
  );
}

/**
 * The label takes the free width, which pushes the value to the right edge; `tabular` is set for
 * the digits.
 */
function Figure({ label, value }: { label: string; value: number }) {
  return (
    <View accessible role="group" accessibilityLabel={`${label}: ${value}`}>
      <View aria-hidden style={styles.figure}>
        <Text style={styles.label}>{label}</Text>
        <Text tabular weight="600">
          {value}
        </Text>
      </View>
      <Rule />
    </View>
  );
}

/**
 * Builds two texts from one row, a sentence to be heard and a compact line to be seen. The message
 * is cut to three lines on the screen but spoken in full.
 */
function Crash({ message, where, app_version: version, n, fatal, last_seen: last }: CrashRow) {
  const { c } = useTheme();
  // False when no crash was fatal; both texts below filter that out, so neither says "0 closed the
  // app".
  const closed = fatal > 0 && `${fatal} closed the app`;
  // With `n` 12 and `fatal` 2 this ends in "version 0.1.0, 2 closed the app"; the full stop is
  // added where the label is set.
  const spoken = [`${n} times: ${message}. ${where}, version ${version}`, closed].filter(Boolean).join(', ');
  // The first ten characters of an ISO time are its date: 2027-01-30T18:04:11Z becomes 2027-01-30.
  const details = [`${n}×`, closed, where, version, `last ${last.slice(0, 10)}`];
  return (
    <View accessible role="group" accessibilityLabel={`${spoken}.`}>
      <View aria-hidden style={styles.crash}>
        <Text variant="body.sm" numberOfLines={3}>
          {message}
        </Text>
        <Text variant="meta" color={c['text.muted']}>
          {details.filter((part) => part !== false).join(' · ')}
        </Text>
      </View>
      <Rule />
    </View>
  );
}

const styles = StyleSheet.create({
  report: { gap: space[13] },
  section: { gap: space[4] },
  figure: { flexDirection: 'row', alignItems: 'baseline', gap: space[7], paddingVertical: space[6] },
  label: { flex: 1 },
  crash: { gap: space[2], paddingVertical: space[6] },
});
