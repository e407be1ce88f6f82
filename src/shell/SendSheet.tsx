import { router, useNavigationContainerRef } from 'expo-router';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import { stepByStep } from '@/platform/stepByStep';
import { useBack } from '@/ui/back';
import { Sheet } from '@/ui/dev2/Sheet';
import { SendBody } from './SendBody';
import type { ShellTab } from '@/ui/dev2/tabBar/shellTab';
import { DEFAULT_TAB, lastTab } from './shellTabs';
import { useTabBarClearance } from '@/ui/dev2/tabBar/clearance';
import { TabBar } from '@/ui/dev2/tabBar/TabBar';
import { useMe } from './useMe';

export const SEND_SHEET_STYLE = { borderTopWidth: 0 };

/** The sheet keeps this much free by itself. */
const SHEET_FOOT = 32;

/** The menu behind the tab bar's centre button. The bar shows again in front of it, to close it or to go elsewhere. */
export function Send() {
  const me = useMe();
  const container = useNavigationContainerRef();
  const back = useBack();
  const close = () => (back.show ? back.go() : router.replace('/sky'));
  const { theme, page } = useDev2();
  const ground = theme === 'light' ? DEV2_BASE.light.sheet : page;
  const spacer = Math.max(0, useTabBarClearance() - SHEET_FOOT);
  const last = lastTab();
  const active = last === 'signals' || last === 'you' ? last : DEFAULT_TAB;

  function select(tab: ShellTab) {
    const step = stepByStep(container);
    step(close);
    if (tab !== active) step(() => router.navigate(`/${tab}`));
  }

  return (
    <View style={styles.screen}>
      <Sheet
        kicker="Send"
        title="What's"
        tail="happening?"
        accent
        closeButton={false}
        onClose={close}
        style={[SEND_SHEET_STYLE, { backgroundColor: ground }]} // or words of the screen beneath shine through the glass
      >
        <ScrollView showsVerticalScrollIndicator={false} style={styles.body}>
          <SendBody />
        </ScrollView>
        <View style={{ height: spacer }} />
      </Sheet>
      <TabBar open active={active} onSelect={select} onCentre={close} me={me} />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 }, body: { flexGrow: 0, flexShrink: 1 } });
