import { router, useNavigationContainerRef } from 'expo-router';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import { stepByStep } from '@/platform/screen/stepByStep';
import { useBack, useHardwareBack } from '@/ui/back';
import { Sheet } from '@/ui/dev2/Sheet';
import { SheetScroll } from '@/ui/dev2/SheetScroll';
import { SendBody } from './SendBody';
import type { ShellTab } from '@/ui/dev2/tabBar/shellTab';
import { DEFAULT_TAB, lastTab } from '@/ui/dev2/tabBar/shellTabs';
import { useTabBarClearance } from '@/ui/dev2/tabBar/clearance';
import { TabBar } from '@/ui/dev2/tabBar/TabBar';
import { useMe } from './useMe';

const SEND_SHEET_STYLE = { borderTopWidth: 0 };

/** The sheet keeps this much free by itself. */
const SHEET_FOOT = 32;

/** The menu behind the tab bar's centre button. The bar shows again in front of it, to close it or to go elsewhere. */
export function Send() {
  const me = useMe();
  const container = useNavigationContainerRef();
  const back = useBack();
  const [isOpen, setOpen] = useState(true);
  /** Where to go when the sheet has left, if not just back. */
  const next = useRef<ShellTab>(undefined);
  const { theme, page } = useDev2();
  const ground = theme === 'light' ? DEV2_BASE.light.sheet : page;
  const spacer = Math.max(0, useTabBarClearance() - SHEET_FOOT);
  const last = lastTab();
  const active = last === 'signals' || last === 'you' ? last : DEFAULT_TAB;

  const leave = () => setOpen(false);
  useHardwareBack(() => {
    leave();
    return true;
  });
  function select(tab: ShellTab) {
    if (tab !== active) next.current = tab;
    leave();
  }
  function goOn() {
    const step = stepByStep(container);
    const tab = next.current;
    step(() => (back.show ? back.go() : router.replace('/sky')));
    if (tab) step(() => router.navigate(`/${tab}`));
  }

  return (
    <View style={styles.screen}>
      <Sheet
        kicker="Send"
        title="What's"
        tail="happening?"
        accent
        closeButton={false}
        open={isOpen}
        onLeave={leave}
        onClose={goOn}
        style={[SEND_SHEET_STYLE, { backgroundColor: ground }]} // or words of the screen beneath shine through the glass
      >
        <SheetScroll>
          <SendBody />
          <View style={{ height: spacer }} />
        </SheetScroll>
      </Sheet>
      <TabBar open={isOpen} active={active} onSelect={select} onCentre={leave} me={me} />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
