import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { RoomCard, RoomEmphasis } from '@/couples/kit/cards';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

type LineProps = {
  children: ReactNode;
  /** Said when it comes or changes. */
  spoken?: boolean;
  quiet?: boolean;
};

export function Line({ children, spoken = false, quiet = false }: LineProps) {
  const { muted, body } = useDev2();
  return (
    <DText s="body.sm" color={quiet ? muted : body} aria-live={spoken ? 'polite' : undefined}>
      {children}
    </DText>
  );
}

/** Something that asks for an answer, or tells what has happened. */
export function Note({ children }: { children: ReactNode }) {
  const { theme, accentA } = useDev2();
  if (theme === 'dark') {
    return (
      <RoomEmphasis look="flat" padding={14} style={styles.note}>
        {children}
      </RoomEmphasis>
    );
  }
  // on a white page the ground of what matters most is grey, as if it were switched off
  return (
    <RoomCard padding={14} style={[styles.note, { borderColor: accentA(0.35) }]}>
      {children}
    </RoomCard>
  );
}

export const NoteTitle = ({ children }: { children: ReactNode }) => (
  <DText s="row.strong" aria-live="polite">
    {children}
  </DText>
);

const styles = StyleSheet.create({ note: { gap: space.g8 } });
