/*
 * Composes whole onboarding screens from the real parts, with fixed words and presses that do
 * nothing, so that they can be looked at without an account or a flow. The three stories share
 * `Story` and differ in photograph, place and headline, while `Intro` and `Hello` lay out their
 * own blocks. The bars get neither `running` nor a duration, so no story plays here.
 */
import { StyleSheet, View } from 'react-native';
import { YouCard } from './introCards';
import { ob } from './layout';
import { MarkHex } from './MarkHex';
import { ObConsent } from './ObConsent';
import { ObStage, useObInsets } from './ObStage';
import type { ObPhoto } from './photos';
import { PrimaryPill, SecondaryPill, TextLink } from './pills';
import { StoryBars } from './StoryBars';
import { Foot, StoryCard } from './surfaces';
import { ObBody, ObHeadline, StoryBody, StoryHint } from './texts';

const none = () => {};

export const Curls = () => <Story photo="curls" index={0} lead="See how they’re doing," tail="without asking." />;
export const Rooftop = () => <Story photo="rooftop" index={1} lead="Know they’re okay," tail="at a glance." />;
export const Sofa = () => <Story photo="sofa" index={2} lead="Just for" tail="your circle." />;

type StoryProps = { photo: ObPhoto; index: number; lead: string; tail: string };

function Story({ photo, index, lead, tail }: StoryProps) {
  return (
    <ObStage dark mode="story" halo photo={photo}>
      <Top index={index} />
      <View style={[styles.bottom, ob.storyFoot]}>
        <StoryCard>
          <ObHeadline size={30} lead={lead} tail={tail} />
          <View style={ob.doors}>
            <PrimaryPill label="New here? Sign up" top="light" arrow onPress={none} />
            <SecondaryPill label="Already have an account? Sign in" look="raised" onPress={none} />
          </View>
          <View style={ob.below}>
            <ObConsent />
            <StoryHint>Tap the photo for the next story</StoryHint>
          </View>
        </StoryCard>
      </View>
    </ObStage>
  );
}

/**
 * The bars begin 12 below the safe area: an inset of 47 puts them at 59.
 */
function Top({ index }: { index: number }) {
  const { top } = useObInsets();
  return (
    <View style={{ paddingTop: top + 12, paddingHorizontal: 16 }}>
      <StoryBars count={3} index={index} />
    </View>
  );
}

/**
 * The tilted card and the foot are both placed absolutely, so neither moves the other, and the
 * bars alone take up room in the layout.
 */
export const Intro = () => (
  <ObStage mode="story" photo="rooftop">
    <Top index={1} />
    <View style={[ob.tilt, { top: ob.tiltTop }]}>
      <YouCard letter="Ada" battery={57} />
    </View>
    <View style={[styles.bottom, ob.storyFoot]}>
      <StoryCard>
        <ObHeadline size={30} lead="Share how you are," tail="not where." />
        <StoryBody>Your neighbourhood, a feeling and your battery.</StoryBody>
        <View style={ob.doors}>
          <PrimaryPill label="Next" top="light" arrow onPress={none} />
        </View>
      </StoryCard>
    </View>
  </ObStage>
);

/**
 * The middle and the foot both grow, so they share the height that is left over. The mark is
 * centred in the middle's share and not on the whole screen.
 */
export const Hello = () => (
  <ObStage dark>
    <View style={ob.centre}>
      <MarkHex />
      <View style={ob.afterMark}>
        <ObHeadline center lead="Hi, welcome to" tail="Velmora." />
        <ObBody center>The quiet way to know your closest people are okay. A few quick steps and you’re in.</ObBody>
      </View>
    </View>
    <Foot>
      <PrimaryPill label="Let’s set you up" arrow onPress={none} />
      <TextLink label="Sign out" onPress={none} />
    </Foot>
  </ObStage>
);

const styles = StyleSheet.create({ bottom: { position: 'absolute', left: 0, right: 0, bottom: 0 } });
