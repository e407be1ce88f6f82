/*
 * Lets the user pick what the home tab starts with and switch its extras on or off. The
 * preferences from one hook feed both the cards and the toggles: a tap sends a partial change
 * through the hook's function, and the screen draws again from what the hook then holds. The
 * chosen layout also goes into the list of switches, since one title depends on it.
 */
import { StyleSheet, View } from 'react-native';
import { Page } from '@/ui/dev2/settings/Page';
import { Row } from '@/ui/dev2/settings/Row';
import { Gap } from '@/ui/dev2/settings/spacing';
import { Group } from '@/ui/dev2/settings/surfaces';
import { Note, SectionTitle } from '@/ui/dev2/settings/texts';
import { Toggle } from '@/ui/dev2/settings/toggles';
import { type HomePrefs, useHomePrefs } from './kit/homePrefs';
import { LayoutCard } from './LayoutCard';

/**
 * The layout is left out because it is picked by card. What remains are the keys whose value a
 * toggle can show through prefs[key].
 */
type Switch = { key: Exclude<keyof HomePrefs, 'layout'>; title: string; sub: string };

/**
 * Built anew on each render, since the row for 'map' reads "Nearby strip" with the chat layout and
 * "People map" with the circle layout. The key is the same in both, so a change of layout keeps
 * the setting.
 */
const switchesFor = (layout: HomePrefs['layout']): Switch[] => [
  { key: 'moments', title: 'Moments', sub: 'Show the Moments row' },
  { key: 'map', title: layout === 'chat' ? 'Nearby strip' : 'People map', sub: 'Who’s close, at a glance' },
  { key: 'exact', title: 'Exact distance', sub: 'Show metres, not km' },
  { key: 'battery', title: 'Battery levels', sub: 'See when someone is low' },
  { key: 'lights', title: 'Running lights', sub: 'Animate the line to you' },
  { key: 'hidePaused', title: 'Hide paused people', sub: 'Move them to the bottom' },
];

/** Arranges the home tab. Each change holds at once. */
export function HomeLayoutScreen() {
  const [prefs, change] = useHomePrefs();
  const { layout } = prefs;
  return (
    <Page title="Home layout">
      <SectionTitle style={styles.first}>Home starts with</SectionTitle>
      <Gap h={12} />
      <View role="radiogroup" aria-label="Home starts with" style={styles.cards}>
        {(['circle', 'chat'] as const).map((each) => (
          <LayoutCard
            key={each}
            layout={each}
            isChosen={each === layout}
            onPress={() => void change({ layout: each })}
          />
        ))}
      </View>
      <Gap h={12} />
      <Note>Tap to switch. Your circles and chats stay the same.</Note>
      <SectionTitle>On Home</SectionTitle>
      <Gap h={12} />
      <Group>
        {switchesFor(layout).map(({ key, title, sub }) => (
          <Row
            key={key}
            title={title}
            sub={sub}
            right={<Toggle label={title} value={prefs[key]} onChange={(on) => void change({ [key]: on })} />}
          />
        ))}
      </Group>
    </Page>
  );
}

const styles = StyleSheet.create({ first: { marginTop: 0 }, cards: { flexDirection: 'row', gap: 12 } });
