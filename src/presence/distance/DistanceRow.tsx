/*
 * Draws the entries of a room's distance list, either a person with a line about how far they are
 * or a dashed box with words for why that is missing. The caller hands over finished text, as
 * `distancesIn` builds it, so nothing is measured or formatted here. Both shapes look up the photo
 * themselves by user id and share the `row` style, which gives them the same smallest height.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { reported } from '@/backend/client/report';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { Press } from '@/design/motion';
import { Hex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { links } from '@/platform/device/links';
import type { PlacedPerson } from './distances';

/** How far somebody is. Whoever shares their exact place can be looked up on a map. */
export function DistanceRow({ person }: { person: PlacedPerson }) {
  const { userId, name, tone, line, movement, mapsUrl } = person;
  const { raised, hair, accent, muted } = useDev2();
  // Spoken as a whole in place of the separate texts. Empty parts drop out, so Maya without a
  // movement reads "Maya, 3 km · Graça · 5m ago".
  const label = [name, movement, line].filter(Boolean).join(', ');
  const style = [styles.row, { backgroundColor: raised, borderColor: hair.base }];
  // Built ahead of the branch below because `usePersonPhoto` is a hook and has to run on renders
  // with and without a link.
  const content = (
    <>
      <Hex size={26} height={29} tone={tone} letter={name} uri={usePersonPhoto(userId)} letterSize={10} />
      <View style={styles.who}>
        <DText numberOfLines={1} style={styles.name}>
          {name}
        </DText>
        {movement && (
          <DText s="meta" color={accent.text}>
            {movement}
          </DText>
        )}
      </View>
      <DText s="meta" tabular color={muted} numberOfLines={2} style={styles.line}>
        {line}
      </DText>
    </>
  );
  // `distancesIn` sets a link just for a live exact fix; area rows have null and become a plain
  // group that can't be pressed.
  if (!mapsUrl) {
    return (
      <View accessible role="group" accessibilityLabel={label} style={style}>
        {content}
      </View>
    );
  }
  return (
    <Press
      accessibilityRole="link"
      accessibilityLabel={`${label}. Open in Google Maps`}
      onPress={() => void links.open(mapsUrl).catch(reported('distance.openMaps'))}
      style={style}
    >
      {content}
    </Press>
  );
}

type DashedLineProps = { who?: { userId: string | null; name: string }; children: ReactNode };

/** Says why there is no distance. */
export function DashedLine({ who, children }: DashedLineProps) {
  const { hair, muted } = useDev2();
  // Runs even without `who`, since a hook can't be skipped; the id is then undefined.
  const photo = usePersonPhoto(who?.userId);
  return (
    <View style={[styles.row, styles.dashed, { borderColor: hair.dash }]}>
      {who && <Hex size={26} height={29} letter={who.name} uri={photo} letterSize={10} />}
      <DText s="meta" color={muted} style={styles.words}>
        {children}
      </DText>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g12,
    minHeight: 54,
    paddingVertical: space.g10,
    paddingHorizontal: space.g14,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  dashed: { borderStyle: 'dashed' },
  words: { flex: 1, minWidth: 0 },
  name: { fontSize: 13.5 },
  who: { maxWidth: '45%' },
  line: { flex: 1, minWidth: 0, textAlign: 'right' },
});
