/*
 * Shows the owner's report, or a line that says why there is none. The view made by
 * `createOwnerView` holds the state; the screen starts its check on opening, and a confirmed
 * owner's figures follow from there without another call. Changing the span goes through `choose`,
 * while "Try again" goes back to the check, which loads the figures in turn.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Body } from '@/conversation/pages/Body';
import { PushHead } from '@/conversation/pages/PushHead';
import { Segmented } from '@/conversation/pages/Segmented';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { useStore } from '@/store';
import { Button } from '@/ui/classic/Button';
import { Said } from '@/ui/classic/Said';
import { checkOwner, loadOwnerStats, OWNER_WINDOWS } from './ownerStats';
import { createOwnerView } from './ownerView';
import { Report } from './Report';

/**
 * Has a line for every kind of view but `ready`, which shows the report instead.
 */
const LINES = {
  checking: 'Loading…',
  loading: 'Loading…',
  'not-owner': "This account can't open the owner view.",
  busy: 'Too many tries in a row. Wait a minute, then try again.',
  offline: "You're offline. Check your connection and try again.",
};

/** How the service is doing, for whoever runs it. */
export function OwnerScreen() {
  const { c } = useTheme();
  // Made in the initialiser, so that renders share one view with its state and its count of
  // requests.
  const [owner] = useState(() => createOwnerView({ checkOwner, loadOwnerStats }));
  const { days, view } = useStore(owner.state);
  // `void` drops the promise, since an effect may return nothing but a cleanup function.
  useEffect(() => void owner.check(), [owner]);
  const hasChoice = view.kind === 'loading' || view.kind === 'ready';
  return (
    <View style={[styles.page, { backgroundColor: c['bg.page'] }]}>
      <PushHead title="Owner view" />
      <Body gap={space[11]} bottom={space[13]}>
        {hasChoice && (
          <Segmented
            options={OWNER_WINDOWS.map((each) => ({ key: String(each), label: `${each} days` }))}
            value={String(days)}
            onChange={(key) => void owner.choose(OWNER_WINDOWS.find((each) => String(each) === key) ?? days)}
          />
        )}
        {view.kind === 'ready' ? <Report stats={view.stats} /> : <Said>{LINES[view.kind]}</Said>}
        {view.kind === 'offline' && <Button kind="secondary" label="Try again" onPress={() => void owner.check()} />}
      </Body>
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
