/*
 * Draws the recent calls under a choice of filters. The chosen filter is the one piece of state
 * held here: it goes into useCallHistory, which answers with the rows, whether there are more, and
 * an error to show. The rows then go on to useCallNames, so that each row can name its people. A
 * wish to call back is handed up through onCallBack, and the button under the list asks for older
 * calls.
 */
import { Fragment, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SectionHead } from '@/conversation/pages/SectionHead';
import { Segmented } from '@/conversation/pages/Segmented';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { Button } from '@/ui/classic/Button';
import { Rule } from '@/ui/classic/Rule';
import { Said } from '@/ui/classic/Said';
import type { CallTarget } from './callTarget';
import { CallRow } from './history/CallRow';
import type { CallFilter } from './history/callLines';
import { useCallHistory } from './history/useCallHistory';
import { useCallNames } from './history/useCallNames';

type Props = { onCallBack: (target: CallTarget, media: 'audio' | 'video') => void };

/**
 * The key is what the hook gets as its filter. `none` is said when the list is there but empty:
 * under 'missed', an empty list reads "No missed calls."
 */
const FILTERS: { key: CallFilter; label: string; none: string }[] = [
  { key: 'all', label: 'All', none: 'No calls yet.' },
  { key: 'missed', label: 'Missed', none: 'No missed calls.' },
  { key: 'outgoing', label: 'Outgoing', none: "You haven't called anyone yet." },
];

/** The latest calls of all rooms but those of couples, with a way to call back. */
export function CallHistory({ onCallBack }: Props) {
  const { c } = useTheme();
  const [filter, setFilter] = useState<CallFilter>('all');
  // While rows isn't set, both tests on it below fail, so neither a list nor the words for an
  // empty one show. That way nobody reads "No calls yet." before there is an answer.
  const { me, rows, more, isLoadingOlder, error, readOlder } = useCallHistory(filter);
  const nameOf = useCallNames(me, rows);
  return (
    <View style={styles.section}>
      <SectionHead label="Recent" />
      <Segmented tight options={FILTERS} value={filter} onChange={setFilter} />
      <Said error>{error}</Said>
      {rows?.length === 0 && (
        <Text variant="body.sm" color={c['text.faint']}>
          {FILTERS.find(({ key }) => key === filter)?.none}
        </Text>
      )}
      {rows && rows.length > 0 && (
        <View>
          {rows.map((entry, index) => (
            <Fragment key={entry.id}>
              {index > 0 && <Rule />}
              <CallRow entry={entry} me={me} nameOf={nameOf} onCallBack={onCallBack} />
            </Fragment>
          ))}
        </View>
      )}
      {more && (
        <Button
          kind="tertiary"
          label="Show older calls"
          disabled={isLoadingOlder}
          onPress={() => void readOlder()}
          style={styles.older}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: space[6] },
  older: { alignSelf: 'stretch' },
});
