/*
 * Draws one row from the shared Row part: a badge with the count, the words as its title and an
 * arrow at its end, coloured from the current palette.
 */
import { useDev2 } from '@/design/theme/Dev2Scope';
import { dev2Text } from '@/design/type/dev2Text';
import { washBanner } from '../dev2/settings/WashBanner';
import { Row } from '../parts/Row';
import { GChevron } from './glyphs';
import { CountBadge } from './marks';

type Props = { count: number; words: string; onPress?: () => void };

/** Tells of invitations that wait for an answer. */
export function InviteBanner({ count, words, onPress }: Props) {
  // The spoken label joins both parts, so 2 and "Invitations waiting" give "2 invitations
  // waiting".
  const palette = useDev2();
  return (
    <Row
      look={{ ...washBanner(palette), title: [dev2Text('body.sm'), { color: palette.text }] }}
      icon={<CountBadge count={count} />}
      title={words}
      end={<GChevron size={17} strokeWidth={1.8} color={palette.accent.text} />}
      label={`${count} ${words.toLowerCase()}`}
      onPress={onPress}
    />
  );
}
