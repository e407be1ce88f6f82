import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion';
import { FormScroll } from '@/design/scroll/FormScroll';
import { BackDisc, Foot, IconTile, ob, ObBody, ObHeadline, TileGlyph, useObInsets } from '../onboarding';

/** From the last field to the end of the button that sends it, with a rule about the field between them. */
const TO_ITS_BUTTON = 128;

type Props = {
  /** The way back, where there is one. */
  back?: { label?: string; go: () => void };
  head: ReactNode;
  children: ReactNode;
  /** What can be done here. */
  foot: ReactNode;
};

/** A form on the stage of signing in: its head, its fields and its foot come in one after another. */
export function FormPage({ back, head, children, foot }: Props) {
  const { top } = useObInsets();
  return (
    <FormScroll
      gap={TO_ITS_BUTTON}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={[styles.content, { paddingTop: top + 12 }]}
    >
      {back && (
        <View style={styles.back}>
          <BackDisc label={back.label} onPress={back.go} />
        </View>
      )}
      <Enter index={0} style={back ? ob.head : ob.headTall}>
        {head}
      </Enter>
      <Enter index={1} style={ob.glassWrapTight}>
        {children}
      </Enter>
      <Foot enter={2}>{foot}</Foot>
    </FormScroll>
  );
}

type HeadProps = { tile?: 'mail' | 'lock'; lead: string; tail: string; children?: ReactNode };

export function FormHead({ tile, lead, tail, children }: HeadProps) {
  return (
    <>
      {tile && (
        <IconTile>
          <TileGlyph kind={tile} />
        </IconTile>
      )}
      <View style={tile && ob.afterWords}>
        <ObHeadline lead={lead} tail={tail} />
        {children && <ObBody>{children}</ObBody>}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  back: { paddingHorizontal: 24 },
});
