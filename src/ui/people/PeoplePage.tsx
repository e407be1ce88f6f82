import { type ReactNode, type Ref, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Enter } from '@/design/motion';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { FormScroll } from '@/design/scroll/FormScroll';
import { BlurStage } from '@/design/theme/BlurStage';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { space } from '@/design/tokens/dev2Scales';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { blocksOf } from '../blocks';
import { DeepGround, PeopleGround } from './grounds';
import { pgap } from './pgap';
import { TopBar } from './TopBar';

type Props = {
  title?: string;
  children?: ReactNode;
  /** Buttons below the body. */
  foot?: ReactNode;
  /** Lets the body scroll under the foot and fade out there. */
  fade?: boolean;
  /** Stands the blocks in the middle, where they don't scroll. */
  centre?: boolean;
  /** A deep ground, on which the blocks bring their own sides. */
  deep?: boolean;
  onBack?: () => void;
  right?: ReactNode;
  footGap?: number;
  scroll?: Ref<ScrollView>;
};

/** A people or circle screen: ground, top bar, blocks that come in one after another, and a foot. */
export function PeoplePage({ title, children, foot, fade = false, centre = false, deep = false, ...rest }: Props) {
  const { onBack, right, footGap = pgap.foot, scroll } = rest;
  const insets = useSafeAreaInsets();
  const [fadeHeight, setFadeHeight] = useState(0);
  const blocks = blocksOf(children);
  const body = blocks.map((block, i) => (
    <Enter key={block.key} index={i}>
      {block}
    </Enter>
  ));

  const below = foot ? 0 : insets.bottom;
  const room = foot && fade ? Math.max(120, fadeHeight) : (deep ? 24 : 40) + below;
  const sides = deep ? undefined : styles.sides;
  return (
    <BlurStage ground={deep ? <DeepGround /> : <PeopleGround />}>
      <View style={{ height: insets.top }} />
      <TopBar title={title} onBack={onBack} right={right} glass={deep} />
      {centre ? (
        <View style={styles.centre}>{body}</View>
      ) : (
        <FormScroll
          gap={80} // a field's button stands below it
          ref={scroll}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={[sides, { paddingBottom: room }]}
        >
          {body}
        </FormScroll>
      )}
      {foot && fade && (
        <FadingFoot height={fadeHeight} onHeight={setFadeHeight}>
          <Enter index={blocks.length} style={{ gap: footGap, paddingBottom: 24 + insets.bottom }}>
            {foot}
          </Enter>
        </FadingFoot>
      )}
      {foot && !fade && (
        <Enter
          index={blocks.length}
          style={[
            styles.foot,
            { gap: footGap, paddingHorizontal: deep ? 18 : 22, paddingBottom: (deep ? 22 : 24) + insets.bottom },
          ]}
        >
          {foot}
        </Enter>
      )}
    </BlurStage>
  );
}

type FadingFootProps = { height: number; onHeight: (height: number) => void; children: ReactNode };

/** The page covers what lies below its first button: a disabled one lets it through. */
function FadingFoot({ height, onHeight, children }: FadingFootProps) {
  const palette = useDev2();
  const covered = (200 * FADE) / (height + FADE);
  return (
    <View onLayout={onLaidOut((foot) => onHeight(foot.height))} style={styles.fadingFoot}>
      <View aria-hidden style={[styles.fading, backgroundImage(gradient.fade(palette, covered))]} />
      {children}
    </View>
  );
}

/** Above the first button of a foot that lies over the body, and once more above the foot. */
const FADE = 24;

const styles = StyleSheet.create({
  sides: { paddingTop: 16, paddingHorizontal: space.gutter },
  centre: { flex: 1, justifyContent: 'center', paddingHorizontal: space.gutter },
  foot: { paddingTop: pgap.cards },
  fading: { ...StyleSheet.absoluteFill, top: -FADE, pointerEvents: 'none' },
  fadingFoot: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingTop: FADE,
    paddingHorizontal: space.gutter,
    pointerEvents: 'box-none', // what shines through the fade can be pressed
  },
});
