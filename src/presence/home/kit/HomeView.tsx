import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Enter, MotionList } from '@/design/motion';
import { ElasticScrollView } from '@/design/scroll/ElasticScrollView';
import { BlurStage } from '@/design/theme/BlurStage';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { SectionHead } from '@/design/type/headings';
import { useFileSource } from '@/platform/files/fileSource';
import { blocksOf } from '@/ui/blocks';
import { HomeHeaderGround, ScreenAmbient } from '@/ui/dev2/grounds';
import { IconButton } from '@/ui/dev2/IconButton';
import { PhotoGround } from '@/ui/dev2/PhotoGround';
import { TopFade } from '@/design/scroll/TopFade';
import { HomeMenu, type HomeMenuEntry } from './HomeMenu';
import { IconSearch } from './icons';
import type { HeaderPhoto } from './useHeaderPhoto';

type HeaderProps = {
  /** At the left of the header: where the user is. */
  picker: ReactNode;
  onSearch?: () => void;
  menu: readonly HomeMenuEntry[];
};

type Props = HeaderProps & {
  photo: HeaderPhoto | null;
  onRefresh: () => Promise<void>;
  /** What the tab bar covers. */
  bottom: number;
  notes?: ReactNode;
  hero?: ReactNode;
  top?: ReactNode;
  moments?: ReactNode;
  sharing?: ReactNode;
  after?: ReactNode;
  peopleTitle?: string;
  /** Each is a row that comes and goes. */
  people?: ReactNode;
  tail?: ReactNode;
};

/** Between sections, and between the cards of one. */
const [APART, CARDS] = [28, 12];

/** The frame of the home tab: its header over sections that come in one after the other. */
export function HomeView({ photo, onRefresh, bottom, ...props }: Props) {
  const { notes, hero, top, moments, sharing, after, peopleTitle, people, tail, ...header } = props;
  return (
    <BlurStage ground={<ScreenAmbient variant="orbs" />}>
      <Enter index={0}>{photo ? <PhotoHeader photo={photo} {...header} /> : <PlainHeader {...header} />}</Enter>
      <View style={styles.page}>
        <ElasticScrollView
          onRefresh={onRefresh}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={[styles.body, { paddingBottom: Math.max(140, bottom) }]}
        >
          <Section index={1} gap={blocksOf(notes).length > 1 ? CARDS : APART}>
            {notes}
          </Section>
          <Section index={1}>{hero}</Section>
          <Section index={2}>{top}</Section>
          <Section index={2}>{moments}</Section>
          <Section index={3}>{sharing}</Section>
          <Section index={3}>{after}</Section>
          <Section index={4} gap={CARDS}>
            {peopleTitle && <SectionHead title={peopleTitle} />}
            {people && <MotionList>{people}</MotionList>}
          </Section>
          <Section index={5}>{tail}</Section>
        </ElasticScrollView>
        {!photo && <TopFade height={APART} />}
      </View>
    </BlurStage>
  );
}

/**
 * What a section holds may turn out to draw nothing, such as moments before they are read. The space above comes from
 * the gap after an empty first child, so then there is none.
 */
function Section({ index, gap = APART, children }: { index: number; gap?: number; children: ReactNode }) {
  if (blocksOf(children).length === 0) return null;
  return (
    <Enter index={index} style={{ gap, marginTop: APART - gap }}>
      <View />
      {children}
    </Enter>
  );
}

function PlainHeader(props: HeaderProps) {
  const { top } = useSafeAreaInsets();
  return (
    <HomeHeaderGround style={{ paddingTop: top + space.g8 }}>
      <Header {...props} />
    </HomeHeaderGround>
  );
}

/** Dark whatever the theme, for the photo is darkened too. */
function PhotoHeader({ photo, ...props }: HeaderProps & { photo: HeaderPhoto }) {
  const { top } = useSafeAreaInsets();
  const source = useFileSource(photo);
  return (
    <Dev2Scope variant="dark">
      <View style={[styles.photo, { paddingTop: top + space.g8 }]}>
        <View aria-hidden style={styles.ground}>
          <PhotoGround uri={source} onError={photo.onError} />
        </View>
        <Header {...props} />
      </View>
    </Dev2Scope>
  );
}

function Header({ picker, onSearch, menu }: HeaderProps) {
  const { text } = useDev2();
  return (
    <View style={styles.header}>
      <View style={styles.picker}>{picker}</View>
      {onSearch && (
        <IconButton size={40} label="Search this circle's messages" onPress={onSearch}>
          <IconSearch color={text} />
        </IconButton>
      )}
      <HomeMenu entries={menu} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  photo: {
    paddingHorizontal: space.gutter,
    paddingBottom: space.g8,
    borderBottomLeftRadius: 24,
    borderBottomRightRadius: 24,
    overflow: 'hidden',
  },
  ground: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  header: { flexDirection: 'row', alignItems: 'center', gap: space.g8 },
  picker: { flex: 1, minWidth: 0 },
  /** The first section stands closer to the header than to the next one. */
  body: { marginTop: 22 - APART, paddingHorizontal: space.gutter },
});
