/*
 * Draws a person's presence from texts the caller has already worded, down to the battery label
 * and the photo's address. The paused flag picks a dashed row with little more than a name, or a
 * full card with feeling, place, distance and battery. The full card is one press area with a
 * single spoken label, and below it come up to two pill buttons for the handlers given. Nothing is
 * fetched or kept here.
 */
import { StyleSheet, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { Press } from '@/design/motion';
import { Hex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { DText } from '@/design/type/DText';
import { edged } from '@/ui/dev2/buttonLook';
import { Card, DashedRow } from '@/ui/dev2/cards';
import { FeelingChip } from '@/ui/dev2/FeelingChip';
import { PillButton } from '@/ui/parts/PillButton';
import { BatteryGlyph } from './BatteryGlyph';

/**
 * The level is for the glyph, and the label is both drawn and spoken.
 */
type Battery = { level: number; low: boolean; label: string };

/**
 * Most of these are optional, and a detail left out is not drawn. The distance comes without its
 * unit, which is added here.
 */
type Props = {
  name: string;
  letter: string;
  tone: ToneKey;
  uri?: string | null;
  feeling?: string | null;
  feelingLabel?: string;
  line?: string;
  km?: string;
  battery?: Battery;
  live?: boolean;
  paused?: boolean;
  pausedLine?: string;
  onMessage?: () => void;
  onCheckIn?: () => void;
  onPress?: () => void;
};

/** Somebody's presence in finished words. */
export function PresenceCard({ paused = false, ...props }: Props) {
  // The flag is taken off before the rest is handed on, so neither form sees it.
  return paused ? <Paused {...props} /> : <Present {...props} />;
}

type PartProps = Omit<Props, 'paused'>;

/**
 * The hex gets no tone here, and the message and check-in handlers are not used, so a paused
 * person has just the press on the row.
 */
function Paused({ name, letter, uri, pausedLine, onPress }: PartProps) {
  const { muted, faint } = useDev2();
  // Without a line of its own the row is spoken as "Ann, paused", while on screen only the name is
  // left.
  return (
    <Press accessibilityRole="button" accessibilityLabel={`${name}, ${pausedLine ?? 'paused'}`} onPress={onPress}>
      <DashedRow>
        <Hex size={46} letter={letter} uri={uri} />
        <View style={styles.words}>
          <DText s="name" weight="400" color={muted}>
            {name}
          </DText>
          {pausedLine && (
            <DText s="meta" color={faint}>
              {pausedLine}
            </DText>
          )}
        </View>
      </DashedRow>
    </Press>
  );
}

function Present({ name, letter, tone, uri, feeling, feelingLabel, line, km, battery, live, ...actions }: PartProps) {
  const { muted, faint, sunken, text, accent } = useDev2();
  // The press belongs to the upper part of the card, and the other two handlers decide whether the
  // row of buttons is there.
  const { onPress, onMessage, onCheckIn } = actions;
  // The feeling's label goes before its bare word. Ann with the feeling "calm", no label, 2.4 km
  // and a battery label "80%" is spoken as "Ann, calm, 2.4 km, 80%". Parts that are missing drop
  // out, so no stray commas are read.
  const spoken = [name, feelingLabel ?? feeling, line, km && `${km} km`, battery?.label].filter(Boolean).join(', ');
  // The buttons are siblings of the press area and not inside it, so a tap on one does not open
  // the person. Message has an edge in its own fill colour, which hides the border but keeps the
  // pill built like its neighbour.
  return (
    <Card style={styles.card}>
      <Press accessibilityRole="button" accessibilityLabel={spoken} onPress={onPress} style={styles.top}>
        <Hex size={46} tone={tone} letter={letter} uri={uri} dot={live} />
        <View style={styles.words}>
          <View style={styles.named}>
            <DText s="name" numberOfLines={1} style={styles.name}>
              {name}
            </DText>
            {feeling && <FeelingChip word={feeling} label={feelingLabel} />}
          </View>
          {line && (
            <DText s="meta" color={muted} numberOfLines={2}>
              {line}
            </DText>
          )}
          {battery && <BatteryLine {...battery} />}
        </View>
        {km && (
          <DText s="figure.sm">
            {km}
            <DText s="small" color={faint}>
              {' km'}
            </DText>
          </DText>
        )}
      </Press>
      {(onMessage || onCheckIn) && (
        <View style={styles.actions}>
          {onMessage && (
            <Action
              label="Message"
              spoken={`Message ${name}`}
              onPress={onMessage}
              ground={sunken}
              edge={sunken}
              ink={text}
            />
          )}
          {onCheckIn && (
            <Action
              label="Check in"
              spoken={`Check in with ${name}`}
              onPress={onCheckIn}
              ground={accent.wash}
              edge={accent.rule}
              ink={accent.text}
            />
          )}
        </View>
      )}
    </Card>
  );
}

/**
 * A low battery turns the text to the warning colour, and the glyph is told of it separately.
 */
function BatteryLine({ level, low, label }: Battery) {
  const { warning, muted } = useDev2();
  return (
    <View style={styles.battery}>
      <BatteryGlyph level={level} low={low} />
      <DText s="micro" color={low ? warning : muted}>
        {label}
      </DText>
    </View>
  );
}

/**
 * The short label is what is seen. The spoken one adds the name, as several cards may hold a
 * button with the same word.
 */
type ActionProps = {
  label: string;
  spoken: string;
  onPress: () => void;
  ground: string;
  edge: string;
  ink: string;
};

function Action({ spoken, ground, edge, ink, ...button }: ActionProps) {
  // Ground and edge become part of the box, after the shared pill style, and the ink is handed
  // over beside the text style.
  const look = { box: [styles.pill, edged(ground, edge)], text: dev2Text('label'), ink };
  return <PillButton {...button} accessibilityLabel={spoken} look={look} />;
}

/**
 * Pills share the row's width evenly, and one alone fills it. The name may shrink, which leaves
 * room for the feeling beside it.
 */
const styles = StyleSheet.create({
  card: { gap: space.g12 },
  top: { flexDirection: 'row', alignItems: 'center', gap: space.g12 },
  words: { flex: 1, minWidth: 0, gap: space.g4 },
  named: { flexDirection: 'row', alignItems: 'center', gap: space.g8 },
  name: { flexShrink: 1 },
  battery: { flexDirection: 'row', alignItems: 'center', gap: space.g6 },
  actions: { flexDirection: 'row', gap: space.g8 },
  pill: { flex: 1, minHeight: 40, paddingHorizontal: space.g12 },
});
