import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { BlurStage } from '@/design/theme/BlurStage';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DoodleGround } from '@/expressions/doodles/DoodleGround';
import { clipped } from '@/platform/screen/clipped';
import { ScreenAmbient } from '@/ui/dev2/grounds';

type Props = {
  /** Part of another screen, which has a ground of its own. */
  embedded?: boolean;
  /** Whether the chat is the one being used. */
  active?: boolean;
  /** Another one takes its place soon, whose little drawings would appear a second time. */
  isPlain?: boolean;
  /** What stands in it takes all its room. Where a keyboard leaves too little, the lowest is in use and stays in sight. */
  isFull?: boolean;
  children?: ReactNode;
};

/** What a chat stands on. */
export function ThreadStage({ embedded = false, active = true, isPlain = false, isFull = false, children }: Props) {
  const ground = { backgroundColor: useDev2().page };
  const content = (
    <>
      {!isPlain && <DoodleGround active={active} />}
      {children}
    </>
  );
  if (embedded) return <View style={[styles.stage, isFull && styles.low, ground]}>{content}</View>;
  return (
    <BlurStage ground={<ScreenAmbient variant="orbs" />} style={[isFull && styles.low, ground]}>
      {content}
    </BlurStage>
  );
}

const styles = StyleSheet.create({
  stage: { flex: 1, ...clipped },
  low: { justifyContent: 'flex-end' },
});
