/*
 * Draws the top of the kit page: a bar with a way back and two sample icon buttons, then kickers
 * and split headlines in three sizes to compare. Only the back button does something; the icon
 * buttons are there to be seen.
 */
import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import {
  BackButton,
  HeaderAura,
  IconButton,
  IconPlus,
  IconStar,
  Kicker,
  SplitHeadline,
  space,
  useDev2,
} from '@/ui/dev2';
import { useBack } from '@/ui/back';
import { none } from './samples';

export function KitHead() {
  const { text } = useDev2();
  // The page can be opened straight from its address, with nothing to go back to. When `back.show`
  // is false the button goes to the root instead, with `replace`, so the kit page isn't left
  // behind in the history.
  const back = useBack();
  return (
    <HeaderAura style={styles.head}>
      <View style={styles.bar}>
        <BackButton onPress={back.show ? back.go : () => router.replace('/')} />
        <View style={styles.end}>
          <IconButton label="Starred" onPress={none}>
            <IconStar color={text} />
          </IconButton>
          <IconButton label="New" badge={3} onPress={none}>
            <IconPlus color={text} />
          </IconButton>
        </View>
      </View>
      <Kicker>Kicker · accent</Kicker>
      <SplitHeadline lead="Dev 2" tail="kit." size={44} />
      <SplitHeadline lead="Split at" tail="thirty-six." size={36} />
      <SplitHeadline lead="Split at" tail="thirty." size={30} />
      <Kicker plain>Kicker · plain</Kicker>
    </HeaderAura>
  );
}

const styles = StyleSheet.create({
  head: { gap: space.g12 },
  bar: { flexDirection: 'row', justifyContent: 'space-between', paddingVertical: space.g8 },
  end: { flexDirection: 'row', gap: space.g10 },
});
