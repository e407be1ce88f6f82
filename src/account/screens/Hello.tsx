import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion';
import { ElasticScrollView } from '@/design/scroll/ElasticScrollView';
import { Foot, MarkHex, ob, ObBody, ObHeadline, ObStage, PrimaryPill, useObInsets } from '../onboarding';

export function Hello({ onGo }: { onGo: () => void }) {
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

const styles = StyleSheet.create({ page: { flex: 1 }, content: { flexGrow: 1 } });
