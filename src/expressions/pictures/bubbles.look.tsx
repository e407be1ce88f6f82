/*
 * Shows sample expressions as chat bubbles, for looking at how they are drawn. Small and Pictures
 * each pass a list to Lines, which draws every sample twice, first as somebody else's message and
 * then as the user's own. The pictures depend on a fake world that Lines sets up before its
 * bubbles render.
 */
import { useState } from 'react';
import { ScrollView } from 'react-native';
import { Text } from '@/design/type/Text';
import { useTheme } from '@/design/theme/ThemeContext';
import { PersonHex } from '@/ui/classic/PersonHex';
import { type Expression, expressionLabel } from '../expression';
import { ExpressionBubble } from './ExpressionBubble';
import { fakeWorld, gifOf } from './pictures.fake';

/**
 * Has no shape, so it isn't a whole expression yet; the samples below add one.
 */
const photo = { type: 'photo', path: 'r/a/sticker-1.webp', label: null } as const;
/**
 * One, two and three glyphs, among them some made of several code points: a joined family, a flag
 * and a thumb with a skin tone.
 */
const small: Expression[] = [
  { type: 'emoji', glyphs: ['😀'] },
  { type: 'emoji', glyphs: ['👩‍👩‍👧', '🇵🇹'] },
  { type: 'emoji', glyphs: ['😀', '❤️', '👍🏽'] },
  { type: 'pack', pack: 'orbit', id: 'star', label: 'A star' },
];
const pictures: Expression[] = [
  { type: 'gif', ref: gifOf(1) },
  { type: 'giphy-sticker', ref: gifOf(2, 200, 90) },
  { ...photo, shape: 'circle' },
  { ...photo, path: '', shape: 'square' },
];

export const Small = () => <Lines all={small} />;
export const Pictures = () => <Lines all={pictures} />;

function Lines({ all }: { all: Expression[] }) {
  // Passed as the initialiser, so React runs it during the first render and not on later ones. The
  // bubbles are children and render after it; in an effect it would come too late for them.
  useState(fakeWorld);
  const { c } = useTheme();
  const meta = '14:30';
  const time = (
    <Text variant="micro" tabular color={c['text.faint']}>
      {meta}
    </Text>
  );
  // Four samples give eight bubbles. The key joins the index and the side, as in "0false" and
  // "0true", so the pair stays distinct.
  return (
    <ScrollView contentContainerStyle={{ padding: 22, gap: 14 }}>
      {all.flatMap((what, index) =>
        [false, true].map((self) => (
          <ExpressionBubble
            key={`${index}${self}`}
            m={{ kind: 'expression', what, self, meta, body: expressionLabel(what), uri: uriOf(what) }}
            avatar={<PersonHex letter="N" tone="sage" size={32} />}
            name={self ? undefined : <Text variant="micro">Noor</Text>}
            time={time}
            onHold={() => {}}
          />
        )),
      )}
    </ScrollView>
  );
}

/**
 * Only a photo with a path gets an address; the rest get null. It is declared below Lines but read
 * only when Lines renders, after the module has loaded.
 */
const uriOf = (what: Expression) =>
  what.type === 'photo' && what.path ? 'https://backend.invalid/object/sign/media/a.webp?token=a' : null;
