import type { ReactNode, RefObject } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { GlassBackdrop } from '@/design/glass/GlassBackdrop';
import { GlassSkin } from '@/design/glass/GlassSkin';
import { skinLook, withoutBody } from '@/design/glass/skinLook';
import { useSheetMotion } from '@/design/motion';
import { useTurnedOn } from '@/design/motion/useTurnedOn';
import { KeyboardLift } from '@/design/scroll/KeyboardLift';
import { BLUR_METHOD, useBlurTarget } from '@/design/theme/BlurStage';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { Kicker, SplitHeadline } from '@/design/type/headings';
import { BlurView } from '@/platform/pictures/blur';
import { clipped } from '@/platform/screen/clipped';
import { Beside, WayOut } from '../parts/Beside';
import { RoundButton } from '../parts/RoundButton';
import { IconClose } from './icons';
import { SheetHandle } from './SheetHandle';
import { useSheetFoot } from './useSheetFoot';

type HeadingProps = {
  kicker?: string;
  title?: string;
  /** Makes a split headline of the title, which then stands light before it. */
  tail?: string;
  /** A line under the heading. Without a heading there is none. */
  sub?: string;
};

type SheetProps = HeadingProps & {
  /** Called once, when the sheet has left. Whoever shows it then takes it away. */
  onClose: () => void;
  /** Called once, when the sheet sets out to leave. */
  onLeave?: () => void;
  /** Turned off, it leaves by itself. */
  open?: boolean;
  /** A list that can grow long stands in a `SheetScroll`. */
  children?: ReactNode;
  accent?: boolean;
  /** A lighter scrim. */
  soft?: boolean;
  closeButton?: boolean;
  /** Where neither that button nor another one closes it: what who listens or uses keys calls leaving by the scrim. */
  closeLabel?: string;
  /** What the scrim blurs, in place of the ground of the stage around. */
  blurTarget?: RefObject<View | null> | null;
  /** Of the panel. Through a background colour nothing shines. */
  style?: StyleProp<ViewStyle>;
};

/** A panel that comes up from the bottom edge. It fills its host: a transparent window or screen over the one beneath. */
export function Sheet({
  onClose,
  onLeave,
  open = true,
  children,
  accent = false,
  soft = false,
  closeButton = true,
  closeLabel,
  blurTarget,
  style,
  ...heading
}: SheetProps) {
  const palette = useDev2();
  const { top, bottom } = useSafeAreaInsets();
  const foot = useSheetFoot();
  const sheet = useSheetMotion(onClose, onLeave);
  const close = () => sheet.dismiss();
  useTurnedOn(!open, close);
  const own: ViewStyle = StyleSheet.flatten([styles.panel, style]);
  const colour = own.backgroundColor ?? panelColour(palette);
  const isSolid = useBlurTarget() === null || own.backgroundColor !== undefined; // unblurred words would shine through
  const corner = typeof own.borderTopLeftRadius === 'number' ? own.borderTopLeftRadius : radius.xl;
  const radii = [corner, corner, 0, 0] as const; // the glass draws its own corners
  const panel = {
    paddingBottom: foot,
    backgroundColor: isSolid ? colour : undefined,
    borderTopColor: palette.hair.soft,
    boxShadow: accent ? shadow.sheetAccent(palette) : shadow.sheet(palette),
  };
  return (
    <View style={styles.host}>
      <Beside onPress={close}>
        <Scrim fading={sheet.scrim} colour={soft ? palette.scrimSheet : palette.scrim} blurTarget={blurTarget} />
      </Beside>
      <KeyboardLift clearance={bottom} style={[styles.room, { paddingTop: top + space.g12 }]}>
        <Animated.View onLayout={sheet.onLayout} style={[styles.panel, panel, style, sheet.panel]}>
          <View style={[styles.body, { top: -(own.borderTopWidth ?? 0) }]}>
            {isSolid ? (
              <GlassSkin look={withoutBody(skinLook(palette))} radii={radii} />
            ) : (
              <GlassBackdrop body="sheet" radii={radii} colour={panelColour(palette)} />
            )}
          </View>
          <View style={[styles.foot, { backgroundColor: colour }]} />
          <SheetHandle sheet={sheet} onLost={(speed) => sheet.release(0, Math.min(0, speed))} style={styles.strip} />
          <Heading {...heading} style={closeButton && styles.besideClose} />
          {closeButton && (
            <View style={styles.close}>
              <SheetClose onPress={close} />
            </View>
          )}
          {children}
        </Animated.View>
      </KeyboardLift>
      {closeLabel && <WayOut label={closeLabel} onPress={close} />}
    </View>
  );
}

/** At the top of a sheet. */
export function SheetClose({ cross = 16, onPress }: { cross?: number; onPress: () => void }) {
  const { tile, muted } = useDev2();
  const look = { size: size.close, box: { backgroundColor: tile }, ink: muted, reach: 46 };
  return (
    <RoundButton look={look} label="Close" onPress={onPress}>
      <IconClose size={cross} color={muted} />
    </RoundButton>
  );
}

function panelColour({ theme, room, page }: Dev2Palette) {
  return theme === 'dark' || room ? page : DEV2_BASE.light.sheet;
}

// In a browser a blur shows nothing inside something half clear, so the two layers fade each for itself.
const FadingBlur = Animated.createAnimatedComponent(BlurView);

type ScrimProps = Pick<SheetProps, 'blurTarget'> & {
  fading: ReturnType<typeof useSheetMotion>['scrim'];
  colour: string;
};

function Scrim({ fading, colour, blurTarget }: ScrimProps) {
  const around = useBlurTarget();
  const target = blurTarget ?? around;
  return (
    <>
      {target && (
        <FadingBlur
          blurTarget={target}
          blurMethod={BLUR_METHOD}
          intensity={30}
          tint="dark"
          style={[StyleSheet.absoluteFill, fading]}
        />
      )}
      <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: colour }, fading]} />
    </>
  );
}

function Heading({ kicker, title, tail, sub, style }: HeadingProps & { style: StyleProp<ViewStyle> }) {
  const palette = useDev2();
  if (!kicker && !title) return null;
  return (
    <View style={[styles.heading, style]}>
      {kicker ? <Kicker>{kicker}</Kicker> : null}
      {title && tail ? <SplitHeadline lead={title} tail={tail} size={30} style={!kicker && styles.lowered} /> : null}
      {title && !tail ? (
        <DText s="title.sheet" accessibilityRole="header">
          {title}
        </DText>
      ) : null}
      {sub ? (
        <DText s="body.sm" color={palette.muted}>
          {sub}
        </DText>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  host: { flex: 1, ...clipped },
  room: { justifyContent: 'flex-end', pointerEvents: 'box-none' },
  panel: {
    flexShrink: 1,
    paddingTop: space.g10,
    paddingHorizontal: space.sheetGutter,
    borderTopWidth: 1,
    borderTopLeftRadius: radius.xl,
    borderTopRightRadius: radius.xl,
  },
  body: {
    ...StyleSheet.absoluteFill,
    overflow: 'hidden',
    borderTopLeftRadius: radius.xl,
    borderTopRightRadius: radius.xl,
    pointerEvents: 'none',
  },
  /** Keeps the screen beneath covered while the panel is pulled or swings up. */
  foot: { position: 'absolute', top: '100%', left: 0, right: 0, height: 400, pointerEvents: 'none' },
  strip: { marginTop: -space.g10, paddingBottom: space.g16 },
  close: {
    position: 'absolute',
    zIndex: 1,
    top: 22,
    right: space.sheetGutter,
  },
  heading: { gap: space.g6, paddingBottom: space.g16 },
  lowered: { marginTop: space.g6 },
  besideClose: { paddingRight: 44 },
});
