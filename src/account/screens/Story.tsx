/*
 * Rotates three captioned photographs behind a card that leads to sign-up and sign-in. One index
 * picks the photograph, the headline and the lit bar, and both the timer and a tap on the
 * photograph move it through `next`. With reduced motion the timer never starts and the bars stand
 * still, which leaves the tap as the only way on. The card lies above the full-screen touch area,
 * so its own buttons get their touches first.
 */
import { useRouter } from 'expo-router';
import { useEffect, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { useReduceMotion } from '@/design/motion/reducedMotion';
import { ob } from '../onboarding/layout';
import { ObConsent } from '../onboarding/ObConsent';
import { ObHeadline, StoryHint } from '../onboarding/texts';
import { ObStage, useObInsets } from '../onboarding/ObStage';
import { PrimaryPill, SecondaryPill } from '../onboarding/pills';
import { StoryBars } from '../onboarding/StoryBars';
import { StoryCard } from '../onboarding/surfaces';
import { SignedOutNotice } from './SignedOutNotice';

/**
 * The timer and the bars share this length, so a bar is full just when its story changes.
 */
const STORY_MS = 6000;

/** What stays free above and below the card when large texts fill it. */
const BESIDE_CARD = 56;

/**
 * Stands apart from the list so that the lookup by index has a fallback with a known type.
 */
const FIRST = { photo: 'curls', lead: 'See how they’re doing,', tail: 'without asking.' } as const;
const STORIES = [
  FIRST,
  { photo: 'rooftop', lead: 'Know they’re okay,', tail: 'at a glance.' },
  { photo: 'sofa', lead: 'Just for', tail: 'your circle.' },
] as const;

/** What the app is for, in three photographs, over the two doors into it. */
export function Story() {
  const router = useRouter();
  const { top, bottom } = useObInsets();
  // The window's height limits the card: at 800 high with insets of 40 and 20, its scroll area may
  // grow to 800 - 40 - 20 - 56 = 684, and longer content scrolls.
  const { height } = useWindowDimensions();
  const isStill = useReduceMotion();
  const [index, setIndex] = useState(0);
  // Wraps around at the end: from index 2 it goes to (2 + 1) % 3 = 0. Working from the shown value
  // lets an older timer's copy of this function still count correctly.
  const next = () => setIndex((shown) => (shown + 1) % STORIES.length);
  // Each change of index drops the old timer and starts another. A tap after four seconds
  // therefore gives the next story its full six, not the two that were left.
  useEffect(() => {
    if (isStill) return;
    const timer = setTimeout(next, STORY_MS);
    return () => clearTimeout(timer);
  }, [index, isStill]);

  // The index stays between 0 and 2, so the fallback matters to the type checker alone.
  const { photo, lead, tail } = STORIES[index] ?? FIRST;
  return (
    <ObStage dark mode="story" halo photo={photo}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Next story"
        onPress={next}
        style={StyleSheet.absoluteFill}
      />
      <View style={[styles.bars, { paddingTop: top + 12 }]}>
        <StoryBars count={STORIES.length} index={index} running={!isStill} durationMs={STORY_MS} />
      </View>
      <View style={[styles.foot, ob.storyFoot, { paddingBottom: 14 + bottom }]}>
        <Enter>
          <StoryCard>
            <ScrollView
              bounces={false}
              showsVerticalScrollIndicator={false}
              style={[styles.card, { maxHeight: height - top - bottom - BESIDE_CARD }]}
              contentContainerStyle={styles.inCard}
            >
              <ObHeadline size={30} lead={lead} tail={tail} />
              <SignedOutNotice />
              <View style={ob.doors}>
                <PrimaryPill label="New here? Sign up" top="light" arrow onPress={() => router.push('/sign-up')} />
                <SecondaryPill
                  label="Already have an account? Sign in"
                  look="raised"
                  onPress={() => router.push('/email')}
                />
              </View>
              <View style={ob.below}>
                <ObConsent />
              </View>
              <View style={ob.below}>
                <StoryHint>Tap the photo for the next story</StoryHint>
              </View>
            </ScrollView>
          </StoryCard>
        </Enter>
      </View>
    </ObStage>
  );
}

// A touch beside the card and its buttons reaches the photograph.
const styles = StyleSheet.create({
  bars: { paddingHorizontal: 16, pointerEvents: 'none' },
  // It scrolls up to the card's edge, and cuts off no button's shadow.
  card: { flexGrow: 0, margin: -20 },
  inCard: { padding: 20 },
  foot: { position: 'absolute', left: 0, right: 0, bottom: 0, pointerEvents: 'box-none' },
});
