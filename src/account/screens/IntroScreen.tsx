/*
 * Leads through three pages of one route, told apart by the step in the address. The step is first
 * narrowed to 1, 2 or 3, and that number then picks the texts, the sample, the bar and what the
 * button does. Pages one and two push the next address, so the back button returns through them.
 * The third marks the introduction as seen and starts over at home or at the invite.
 */
import { useLocalSearchParams, useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion';
import { ElasticScrollView } from '@/design/scroll/ElasticScrollView';
import { inviteRoute, startOver } from '../journey';
import { useJourney } from '../JourneyContext';
import { ob, ObHeadline, ObStage, PrimaryPill, StoryBars, StoryBody, StoryCard, useObInsets } from '../onboarding';
import { introPages } from './introPages';
import { CheckInSample, StatusSample, YouSample } from './introSamples';

/**
 * Its keys are also the type of a page, so a fourth page needs an entry here, one in introPages, a
 * branch in pageOf and a new count for the bars.
 */
const samples = { 1: StatusSample, 2: YouSample, 3: CheckInSample };

/** The page that an address names; the first for every other. */
function pageOf(step: string): keyof typeof samples {
  // An address can hold any text: "2" gives 2, while "abc" becomes NaN and "7" is out of range,
  // and both end at 1. Both lookups below rely on this.
  const page = Number(step);
  return page === 2 || page === 3 ? page : 1;
}

/** Tells a new person in three pages what the app shares. The last one leads home. */
export function IntroScreen() {
  const { step } = useLocalSearchParams<{ step: string }>();
  const router = useRouter();
  const { advance, invite } = useJourney();
  const { top, bottom } = useObInsets();
  const page = pageOf(step);
  const { photo, lead, tail, body } = introPages[page];
  const Sample = samples[page];
  const isLast = page === 3;

  // Marks the introduction as seen first, then leaves. If the journey holds an invite, its route
  // takes the place of /sky.
  function goHome() {
    advance('intro-seen');
    startOver(router, invite ? inviteRoute(invite) : '/sky');
  }

  // The key on Enter is the page, so a change of page mounts a new one and its entrance plays
  // again.
  return (
    <ObStage mode="story" photo={photo}>
      <ElasticScrollView
        showsVerticalScrollIndicator={false}
        style={styles.page}
        contentContainerStyle={[styles.content, { paddingTop: top, paddingBottom: bottom }]}
      >
        <View style={styles.bars}>
          <StoryBars count={3} index={page - 1} />
        </View>
        <View style={styles.above} />
        <Enter key={page} style={styles.sample}>
          <Sample />
        </Enter>
        <View style={styles.between} />
        <View style={ob.storyFoot}>
          <StoryCard>
            <ObHeadline size={30} lead={lead} tail={tail} />
            <View style={styles.body}>
              <StoryBody>{body}</StoryBody>
            </View>
            <View style={ob.doors}>
              <PrimaryPill
                label={isLast ? 'Go to Home' : 'Next'}
                top="light"
                arrow
                onPress={isLast ? goHome : () => router.push(`/intro/${page + 1}`)}
              />
            </View>
          </StoryCard>
        </View>
      </ElasticScrollView>
    </ObStage>
  );
}

/**
 * Used twice: as the height of the strip with the bars, and taken off tiltTop below, so that strip
 * and space together end at tiltTop at most.
 */
const BARS = 15;

/**
 * Spare height goes to "above" and "between" at 1000 to 1, until "above" reaches its maxHeight;
 * "between" takes the rest. Both keep at least 20, and the page scrolls once even that does not
 * fit.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1 },
  bars: { height: BARS, paddingTop: 12, paddingHorizontal: 16 },
  // On a low screen the card moves up before anything has to scroll.
  above: { flexGrow: 1000, minHeight: 20, maxHeight: ob.tiltTop - BARS },
  sample: { marginHorizontal: 40 },
  body: { marginTop: 8 },
  between: { flexGrow: 1, minHeight: 20 },
});
