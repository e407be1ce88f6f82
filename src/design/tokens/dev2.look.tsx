/*
 * Draws sheets of colour samples, one exported component for each palette on show. Each export
 * builds its palette and hands it to `Swatches`, which knows nothing of accents or rooms and reads
 * only the palette it gets. Grounds and shadows come from the entries of their tables, so a new
 * one appears here without a change, drawn with the defaults of its optional arguments.
 */
import { ScrollView, Text, View } from 'react-native';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { gradient } from './dev2Gradients';
import { type Dev2Palette, dev2Palette, garnetPalette, roomLightPalette } from './dev2Palette';
import { FEELINGS, feelingColour } from './dev2People';
import { STRIPE_TILE, radius, space } from './dev2Scales';
import { shadow } from './dev2Shadows';

export const LightPlum = () => <Swatches of={dev2Palette('light', 'plum')} />;
export const LightOcean = () => <Swatches of={dev2Palette('light', 'ocean')} />;
export const DarkPlum = () => <Swatches of={dev2Palette('dark', 'plum')} />;
export const DarkOcean = () => <Swatches of={dev2Palette('dark', 'ocean')} />;
export const LightRoom = () => <Swatches of={roomLightPalette('ocean')} />;
export const GarnetRoom = () => <Swatches of={garnetPalette()} />;
/**
 * Unlike garnet, whose inks stand in a table, ocean gets its page and inks from `roomInk`, so both
 * branches of `garnetPalette` are on show.
 */
export const OceanRoom = () => <Swatches of={garnetPalette('ocean')} />;

const surfaces = ['page', 'pageDeep', 'raised', 'raised2', 'field', 'sunken', 'tile', 'tile2', 'chip'] as const;
/**
 * Paired with `surfaces` by position, nine with nine: the third ink, `muted`, is written on the
 * third surface, `raised`. Reordering either list changes which pairs are seen.
 */
const inks = ['text', 'body', 'muted', 'faint', 'fainter', 'kickerInk', 'success', 'warning', 'danger'] as const;

/** The surfaces with an ink on each, the feelings, then every ground and every shadow by its name. */
function Swatches({ of: p }: { of: Dev2Palette }) {
  const cell = { height: 44, width: 106, borderRadius: radius.tile, padding: space.g6 };
  const row = { flexDirection: 'row', flexWrap: 'wrap', gap: space.g10 } as const;
  const name = (words: string, color = p.text) => <Text style={{ color, fontSize: 11 }}>{words}</Text>;
  return (
    <ScrollView style={{ backgroundColor: p.page }} contentContainerStyle={{ padding: space.gutter, gap: space.g14 }}>
      <View style={row}>
        {surfaces.map((key, i) => (
          <View key={key} style={[cell, { backgroundColor: p[key], borderWidth: 1, borderColor: p.hair.base }]}>
            {name(`${inks[i]} on ${key}`, p[inks[i] ?? 'text'])}
          </View>
        ))}
        {FEELINGS.map((word) => {
          // The feelings depend on the theme alone, so a garnet or ocean room shows the dark ones.
          const { bg, fg } = feelingColour(word, p.theme);
          return (
            <View key={word} style={[cell, { height: 28, backgroundColor: bg }]}>
              {name(word, fg)}
            </View>
          );
        })}
      </View>
      <View style={row}>
        {Object.entries(gradient).map(([key, make]) => (
          <View key={key} style={[cell, backgroundImage(make(p), key === 'stripes' ? STRIPE_TILE : undefined)]}>
            {name(key)}
          </View>
        ))}
      </View>
      <View style={row}>
        {Object.entries(shadow).map(([key, make]) => (
          <View key={key} style={[cell, { height: 30, backgroundColor: p.raised2, boxShadow: make(p) }]}>
            {name(key)}
          </View>
        ))}
      </View>
    </ScrollView>
  );
}

// Matches texts that begin with one of two inks in lower case: `danger` of both themes, or
// `fainter` of the dark one.
LightPlum.closeInks = /^#(ef4444|897988) on /; // every ink on every ground, also where none stands
