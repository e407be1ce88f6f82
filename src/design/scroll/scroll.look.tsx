/*
 * Shows the elastic frame in states that otherwise last only while a finger pulls or a refresh
 * runs. `Pulled` sets the stretch by hand and hands the frame a fixed phase, while `ToTry` is
 * wired to real gestures.
 */
import { useEffect } from 'react';
import { ScrollView, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { ElasticFrame } from './ElasticFrame';
import { ElasticScrollView } from './ElasticScrollView';
import { type Phase, REFRESH_AT, REFRESH_HOLD } from './pullGesture';
import { useElastic } from './useElastic';

export const ReleaseToRefresh = () => <Pulled phase="ready" by={REFRESH_AT} />;
export const Refreshing = () => <Pulled phase="busy" by={REFRESH_HOLD} />;
/**
 * A negative stretch moves the content up, as a pull past the bottom does.
 */
export const PulledUp = () => <Pulled phase="idle" by={-REFRESH_AT} />;
/**
 * Two seconds is longer than the shortest refresh, so here the promise decides when the busy phase
 * ends.
 */
export const ToTry = () => (
  <ElasticScrollView onRefresh={() => new Promise((resolve) => setTimeout(resolve, 2000))}>
    <People />
  </ElasticScrollView>
);

/** A list as a finger holds it. */
function Pulled({ phase, by }: { phase: Phase; by: number }) {
  const { c } = useTheme();
  // The empty callback is there to make `canRefresh` true.
  const elastic = useElastic({}, () => {});
  useEffect(() => elastic.stretch.set(by), [by]);
  // The phase is replaced only in what the frame receives. The hook keeps its own, so showing
  // `busy` starts no refresh.
  return (
    <ElasticFrame elastic={{ ...elastic, phase }} style={{ backgroundColor: c['bg.page'] }}>
      <ScrollView ref={elastic.ref}>
        <People />
      </ScrollView>
    </ElasticFrame>
  );
}

/**
 * Each name is also the key of its row, so no name may appear twice.
 */
const names = [
  'Ada',
  'Ben',
  'Carla',
  'Dunya',
  'Emre',
  'Finn',
  'Greta',
  'Hugo',
  'Ines',
  'Jonas',
  'Kaya',
  'Lena',
  'Milo',
];

function People() {
  const { c } = useTheme();
  return names.map((name) => (
    <View
      key={name}
      style={{ padding: space.gutter, backgroundColor: c['bg.page'], borderBottomWidth: 1, borderColor: c.rule }}
    >
      <Text variant="title.bar">{name}</Text>
    </View>
  ));
}
