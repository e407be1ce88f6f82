import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { DashedRow } from '@/ui/dev2/cards';
import { IconCamera, IconPlus } from '@/ui/dev2/icons';
import { Disc } from './PromoCard';
import { RoundIcon } from './RoundIcon';

type Props = { title: string; sub: string; onShare: () => void };

/** Stands where moments will be. */
export function MomentsEmpty({ title, sub, onShare }: Props) {
  const { accent, muted } = useDev2();
  return (
    <DashedRow accent style={styles.card}>
      <Disc size={44} colour={accent.wash}>
        <IconCamera color={accent.text} />
      </Disc>
      <View style={styles.words}>
        <DText s="row.strong">{title}</DText>
        <DText s="meta" color={muted}>
          {sub}
        </DText>
      </View>
      <RoundIcon label="Share a moment" icon={IconPlus} filled onPress={onShare} />
    </DashedRow>
  );
}

const styles = StyleSheet.create({
  card: { flexGrow: 1, borderWidth: 1.5 },
  words: { flex: 1, minWidth: 0, gap: space.g2 },
});
