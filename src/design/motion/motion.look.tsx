/*
 * Shows the motions of this folder together on one page and stops them at a chosen moment. Each
 * exported look renders Stopped, which first mounts Motions with isOn false, then flips it and
 * lets the held frames pass by the given number of ms. That one flag goes down to the rows: some
 * mount their contents on it, others keep them and change a value or call a press handler. The
 * street, the shimmer and some of the loops ignore it and are there from the beginning.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import Svg, { Path } from 'react-native-svg';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { holdFrames } from '@/testing/frames';
import { Ascend, Grow } from './Ascend';
import { Breathe } from './Breathe';
import { Arrive, Crossfade, PopIn } from './classic/entrances';
import { usePop, useShake } from './classic/feedback';
import { usePressScale } from './classic/PressScale';
import { AlongPath, FlashAt, PulseAt, useLoopClock } from './clockEffects';
import { CountRoll } from './CountRoll';
import { Drift } from './Drift';
import { Enter } from './Enter';
import { FillBar } from './FillBar';
import { MessageFlash, MessageIn } from './MessageIn';
import { usePress } from './Press';
import { Pulse, PulseRings } from './Pulse';
import { Rise } from './Rise';
import { RunLight } from './RunLight';
import { Shimmer } from './Shimmer';
import { DrawnTick, TurningArc } from './StateMark';
import { Swap } from './Swap';
import { useSelectPop, useShakeOn } from './pops';
import { useSlidingPill, useSlidingUnderline } from './slidingMark';
import { useToggleThumb } from './toggles';
import { useSheetMotion } from './useSheetMotion';

// Everything starts together, and then the time stops. What is quick is at its middle early on.

export const AtTheStart = () => <Stopped after={8} />;
/**
 * With a stagger of 28 ms the entrances at 0, 1 and 2 are due by now, at 0, 28 and 56 ms; the one
 * at 3 waits until 84.
 */
export const After70Ms = () => <Stopped after={70} />;
/**
 * The springs of motionTokens settle within 286 ms, so they are through, while a flash, 160 ms in
 * and 600 ms held, is still at its peak.
 */
export const After350Ms = () => <Stopped after={350} />;
/**
 * Later than the end of a flash, 160 + 600 + 420 = 1180 ms, and of the third bar, 2 × 90 + 700 =
 * 880 ms. Loops have no end and are caught on their way.
 */
export const AtTheEnd = () => <Stopped after={1600} />;

/**
 * Frames are held before anything is switched on, so what isOn sets going is mounted and waiting
 * when the time is let through.
 */
function Stopped({ after }: { after: number }) {
  const [isOn, setOn] = useState(false);
  useEffect(() => {
    const frames = holdFrames();
    // The page stands in its off state for a while, so that the cells of the marks are measured
    // under the first key and there is a place to slide from.
    const soon = setTimeout(() => {
      setOn(true);
      // Leaves React time to render the new state and run its effects, among them the presses made
      // by hand, before the frames move on.
      setTimeout(() => void frames.pass(after), 100);
    }, 200);
    return () => {
      clearTimeout(soon);
      // A new `after` comes by here too, and then the effect holds the frames anew.
      frames.release();
    };
  }, [after]);
  return <Motions isOn={isOn} />;
}

/**
 * What is mounted on isOn shows an entrance; what stays mounted shows a change. In the keys of
 * rollColumns, going from 987 to 1 204 keeps the columns d0 to d2 and adds s3 and d4, while 85% to
 * 60% keeps them all. The dash has no digit to roll, and the third bar is asked for more than its
 * full width, 1.4.
 */
function Motions({ isOn }: { isOn: boolean }) {
  const p = useDev2();
  return (
    <View style={[styles.page, { backgroundColor: p.page }]}>
      <Pressed isOn={isOn} />
      <Row name="Enter">
        {isOn &&
          [0, 1, 2, 3].map((i) => (
            <Enter key={i} index={i}>
              <Box />
            </Enter>
          ))}
      </Row>
      <Classic isOn={isOn} />
      <Row name="Messages">
        {isOn && (
          <>
            <MessageIn mine={false}>
              <Box wide />
            </MessageIn>
            <MessageIn mine>
              <Box wide />
            </MessageIn>
          </>
        )}
        <View>
          <Box wide />
          <MessageFlash run={isOn ? 1 : 0} color={p.text} radius={8} />
        </View>
      </Row>
      <Marks isOn={isOn} />
      <Toggles isOn={isOn} />
      <Row name="Count">
        <CountRoll value={isOn ? '1 204' : '987'} />
        <CountRoll value={isOn ? '60%' : '85%'} s="figure.lg" color={p.accent.base} />
        <CountRoll value="—" />
      </Row>
      <Row name="Bars">
        {[0.9, 0.5, 1.4].map((frac, i) => (
          <View key={frac} style={{ width: 70, height: 8, backgroundColor: p.tile }}>
            {isOn && <FillBar frac={frac} index={i} color={p.accent.base} />}
          </View>
        ))}
      </Row>
      <Row name="Answers">
        {isOn && (
          <>
            <DrawnTick size={30} color={p.accent.base} />
            <DrawnTick size={14} color={p.accent.base} />
            <TurningArc size={30} color={p.accent.base} />
            <Grow>
              <Box />
            </Grow>
            <Ascend size={30}>
              <Box />
            </Ascend>
          </>
        )}
      </Row>
      <Row name="Loops">
        <Around>{isOn && <Pulse size={20} />}</Around>
        <Around>{isOn && <PulseRings size={20} colour={p.warning} />}</Around>
        <Drift amplitude={12} sway={6}>
          <Box />
        </Drift>
        <Breathe size={40} glow={shadow.orb(p)}>
          <Box />
        </Breathe>
        <View style={{ width: 60, height: 1, backgroundColor: p.hair.strong }}>
          <RunLight length={60} colour={p.accent.base} />
        </View>
      </Row>
      <Shimmer height={34} />
      <Street />
      {isOn && (
        <Rise left={300}>
          <DText s="title.screen">+1</DText>
        </Rise>
      )}
      {isOn && <Sheet />}
    </View>
  );
}

/**
 * The effect calls the handlers that a finger would, and nothing calls a release, so both boxes
 * stay pressed while the time passes.
 */
function Pressed({ isOn }: { isOn: boolean }) {
  const { style, onPressIn } = usePress();
  const dimmed = usePress(true, 0.5);
  useEffect(() => {
    // The effect runs on mount as well, when isOn is still false; a press then would be ahead of
    // the other motions.
    if (!isOn) return;
    onPressIn?.();
    dimmed.onPressIn?.();
  }, [isOn]);
  return (
    <Row name="Press">
      <Animated.View style={style}>
        <Box wide />
      </Animated.View>
      <Animated.View style={dimmed.style}>
        <Box wide />
      </Animated.View>
    </Row>
  );
}

function Classic({ isOn }: { isOn: boolean }) {
  const press = usePressScale();
  const pop = usePop(isOn);
  const shake = useShake(isOn);
  // The press style moves only when its handler is called, whereas usePop and useShake are given
  // the flag itself.
  useEffect(() => {
    if (isOn) press.onPressIn?.();
  }, [isOn]);
  return (
    <Row name="Classic">
      {[press.style, pop, shake].map((style, i) => (
        <Animated.View key={i} style={style}>
          <Box />
        </Animated.View>
      ))}
      {isOn && (
        <>
          <Arrive index={2}>
            <Box />
          </Arrive>
          <Crossfade>
            <Box />
          </Crossfade>
          <PopIn>
            <Box />
          </PopIn>
        </>
      )}
    </Row>
  );
}

function Marks({ isOn }: { isOn: boolean }) {
  const p = useDev2();
  // From the first cell to the third, so the mark passes over the second and has to grow, as the
  // labels differ in length. Both names must be among the cells below, which hand in their layouts
  // by name.
  const key = isOn ? 'Everyone' : 'Me';
  const pill = useSlidingPill(key);
  const line = useSlidingUnderline(key);
  // The mark comes before the cells, so that the labels are painted over it.
  return (
    <Row name="Marks">
      {[pill, line].map((mark, i) => (
        <View key={i} style={{ flexDirection: 'row' }}>
          <Animated.View
            style={[{ backgroundColor: i ? p.accent.base : p.accent.wash, borderRadius: 8 }, mark.style]}
          />
          {['Me', 'Us', 'Everyone'].map((cell) => (
            <View key={cell} onLayout={mark.onCell(cell)} style={{ padding: 6 }}>
              <DText s="label">{cell}</DText>
            </View>
          ))}
        </View>
      ))}
    </Row>
  );
}

function Toggles({ isOn }: { isOn: boolean }) {
  const p = useDev2();
  // The way of the thumb is what the track leaves free: 46 wide, less 3 of padding on both sides
  // and the 22 of the thumb, makes 18. Change one of them and this has to follow.
  const thumb = useToggleThumb(isOn, 18);
  const pop = useSelectPop(isOn);
  const shake = useShakeOn(isOn);
  return (
    <Row name="Switches">
      <View style={{ width: 46, borderRadius: 14, padding: 3, backgroundColor: p.accent.wash }}>
        <Animated.View style={[{ width: 22, height: 22, borderRadius: 11, backgroundColor: p.accent.base }, thumb]} />
      </View>
      <Animated.View style={pop}>
        <Box />
      </Animated.View>
      <Animated.View style={shake}>
        <Box />
      </Animated.View>
      <Swap on={isOn} off={<DText s="title.screen">○</DText>} onGlyph={<DText s="title.screen">●</DText>} />
    </Row>
  );
}

/**
 * Its three pieces measure about 65, 96.6 and 82.5, together 244, which is where the `length` of
 * 245 below comes from. A different path needs a new length. Marks has a local of the same name,
 * which hides this one there.
 */
const line = 'M0 30 L60 5 L150 40 L230 20';

function Street() {
  const p = useDev2();
  // One clock for the line, the pulse and the flash, so that they stay in step with each other.
  const clock = useLoopClock(1200);
  return (
    <Row name="Street">
      <Svg width={230} height={46}>
        <Path d={line} stroke={p.hair.strong} fill="none" />
        <AlongPath clock={clock} d={line} length={245} from={0} to={0.6} />
      </Svg>
      <Around>
        <PulseAt clock={clock} at={0.02} cycle={2400} size={24} fill={p.accentA(0.1)} />
        <FlashAt clock={clock} at={0} span={0.12}>
          <Box />
        </FlashAt>
      </Around>
    </Row>
  );
}

function Sheet() {
  const p = useDev2();
  const { panel, scrim, onLayout } = useSheetMotion(() => {});
  // Fills the page, its parent. The scrim comes first, so that the panel lies over it.
  return (
    <View style={[StyleSheet.absoluteFill, { justifyContent: 'flex-end' }]} pointerEvents="none">
      <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: p.accentA(0.15) }, scrim]} />
      <Animated.View style={[styles.sheet, { backgroundColor: p.raised }, panel]} onLayout={onLayout}>
        <DText s="title.sheet">A sheet</DText>
      </Animated.View>
    </View>
  );
}

/**
 * The fixed width of the name lines up the contents of all rows. The least height, 42, is more
 * than a box of 26 needs, so a row of boxes that is still empty doesn't push the next ones down
 * when it fills.
 */
function Row({ name, children }: { name: string; children: ReactNode }) {
  return (
    <View style={styles.row}>
      <DText s="small" style={{ width: 56 }}>
        {name}
      </DText>
      {children}
    </View>
  );
}

function Box({ wide = false }: { wide?: boolean }) {
  return (
    <View style={{ width: wide ? 80 : 26, height: 26, borderRadius: 8, backgroundColor: useDev2().accent.base }} />
  );
}

/**
 * Keeps its 40 by 40 even without a child, so that what stands beside it doesn't move when a pulse
 * is mounted.
 */
function Around({ children }: { children: ReactNode }) {
  return <View style={styles.around}>{children}</View>;
}

/**
 * The page cuts off what goes over its edge, such as a sheet on its way in from below.
 */
const styles = StyleSheet.create({
  page: { flex: 1, padding: 16, gap: 8, overflow: 'hidden' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 14, minHeight: 42 },
  around: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center' },
  sheet: { height: 90, padding: 20, borderTopLeftRadius: 28, borderTopRightRadius: 28 },
});

// Only this look has the exception. The pattern fixes the first colour and leaves open what
// follows " on ".
AtTheStart.closeInks = /^#d99ad6 on /; // on its way to another colour
