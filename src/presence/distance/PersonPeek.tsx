/*
 * Shows one person in a sheet: a head with hexagon, feeling and words, and below it a map of their
 * area if they share one. Pressing the hexagon or the map doesn't open Google Maps but sets
 * `isAsking`, which lays `OpenMapsConfirm` over the sheet. Its answer either just clears the flag
 * or clears it and opens a search for the place. Without a place there is no map, no press and no
 * question.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { reported } from '@/backend/client/report';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { Press } from '@/design/motion';
import { RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { links } from '@/platform/device/links';
import { FeelingChip } from '@/ui/dev2/FeelingChip';
import { Sheet } from '@/ui/dev2/Sheet';
import { OverScreen } from '@/ui/parts/OverScreen';
import { mapsEmbedUrl, mapsSearchUrl } from '../mapLinks';
import { MapPanel } from '../sharing/MapPanel';
import { OpenMapsConfirm } from './OpenMapsConfirm';
import type { StreetPerson } from './streetPerson';

type Props = { person: StreetPerson; onClose: () => void };

/** How somebody is, with a map of the area that they share. */
export function PersonPeek({ person, onClose }: Props) {
  const { place } = person;
  const { faint } = useDev2();
  // Lives as long as the peek. `StreetField` keys the peek by person, so a question about one
  // doesn't carry over to the next.
  const [isAsking, setAsking] = useState(false);
  const ask = () => setAsking(true);
  return (
    <OverScreen label={person.name} fades={false} onClose={onClose}>
      <Sheet onClose={onClose}>
        <Head person={person} onAsk={ask} />
        {place && (
          <>
            <MapPanel
              url={mapsEmbedUrl(place)}
              role="button"
              label={`Map of ${place}. Open in Google Maps`}
              height={200}
              onPress={ask}
            />
            <DText s="meta" color={faint} style={styles.note}>
              The area they share, not where they are.
            </DText>
          </>
        )}
      </Sheet>
      {place && isAsking && (
        <OpenMapsConfirm
          place={place}
          onCancel={() => setAsking(false)}
          onOpen={() => {
            // The dialog goes first, so the user comes back from Google Maps to the sheet and not
            // to a question already answered.
            setAsking(false);
            // Opening can fail; a rejection is reported and the sheet just stays.
            links.open(mapsSearchUrl(place)).catch(reported('distance.openMaps'));
          }}
        />
      )}
    </OverScreen>
  );
}

function Head({ person, onAsk }: { person: StreetPerson; onAsk: () => void }) {
  // `placed` and `place` are separate: someone can share a place and still have no position
  // because the user's own is unknown, and then `line` and `when` still show. With neither,
  // `sentence` stands in, as in "Noor is paused until 22:05".
  const { userId, name, tone, feeling, place, line, when, stale, placed, sentence } = person;
  const { muted } = useDev2();
  return (
    <View style={styles.head}>
      <Press
        accessibilityRole={place ? 'button' : 'image'}
        accessibilityLabel={place ? `${name}. Open ${place} in Google Maps` : name}
        disabled={!place}
        hitSlop={6}
        onPress={onAsk}
      >
        <RingedHex
          size={46}
          height={52}
          tone={tone}
          letter={name}
          uri={usePersonPhoto(userId)}
          letterSize={18}
          opacity={stale ? 0.65 : 1}
        />
      </Press>
      <View style={styles.words}>
        <View style={styles.name}>
          <DText s="name" numberOfLines={1} accessibilityRole="header" style={styles.shrinking}>
            {name}
          </DText>
          {feeling && <FeelingChip {...feeling} />}
        </View>
        <DText s="meta" color={muted} numberOfLines={2}>
          {placed || place ? [line, when].filter(Boolean).join(' · ') : sentence}
        </DText>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.g12, paddingRight: 44, paddingBottom: space.g16 },
  words: { flex: 1, minWidth: 0, gap: space.g2 },
  name: { flexDirection: 'row', alignItems: 'center', gap: space.g8 },
  shrinking: { flexShrink: 1 },
  note: { marginTop: space.g8 },
});
