import { View } from 'react-native';
import { Enter } from '@/design/motion';
import { Foot, MarkHex, ob, ObBody, ObHeadline, ObStage, PrimaryPill } from '../onboarding';

export function Hello({ onGo }: { onGo: () => void }) {
  return (
    <ObStage dark>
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
      <Foot enter={3}>
        <PrimaryPill label="Let’s set you up" arrow onPress={onGo} />
      </Foot>
    </ObStage>
  );
}
