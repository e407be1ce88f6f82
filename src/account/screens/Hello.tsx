/*
 * Greets somebody who has not set anything up yet and hands the single decision, to go on, to the
 * caller through onGo. It holds no state and does not navigate by itself. The Enter indexes and
 * the Foot's number count up from the mark to the button, which sets the order of their entrance.
 */
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { ElasticScrollView } from '@/design/scroll/ElasticScrollView';
import { Foot } from '../onboarding/surfaces';
import { MarkHex } from '../onboarding/MarkHex';
import { ob } from '../onboarding/layout';
import { ObBody, ObHeadline } from '../onboarding/texts';
import { ObStage, useObInsets } from '../onboarding/ObStage';
import { PrimaryPill } from '../onboarding/pills';

export function Hello({ onGo }: { onGo: () => void }) {
  // Added to the padding above the content, so that the mark starts 24 below the inset.
  const { top } = useObInsets();
  return (
    <ObStage dark>
      <ElasticScrollView
        showsVerticalScrollIndicator={false}
        style={styles.page}
        contentContainerStyle={[styles.content, { paddingTop: top + 24 }]}
      >
        <View style={ob.centre}>
          <Enter>
            <MarkHex />
          </Enter>
          <Enter index={1} style={ob.afterMark}>
            <ObHeadline center lead="Hi, welcome to" tail="Velmora." />
          </Enter>
          <Enter index={2}>
            <ObBody center>The quiet way to know your closest people are okay. A few quick steps and you’re in.</ObBody>
          </Enter>
        </View>
        <View>
          <Foot enter={3}>
            <PrimaryPill label="Let’s set you up" arrow onPress={onGo} />
          </Foot>
        </View>
      </ElasticScrollView>
    </ObStage>
  );
}

/**
 * The page takes the height of the stage. The content uses flexGrow and not flex, so it fills a
 * tall screen but can still become longer than a low one and scroll.
 */
const styles = StyleSheet.create({ page: { flex: 1 }, content: { flexGrow: 1 } });
