import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { StyleSheet } from 'react-native';
import { RoomCard, RoomEmphasis } from '@/couples/kit/cards';
import { useFocused } from '@/design/motion/useAwake';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { screenReader } from '@/platform/keys/screenReader';

/** A live region that comes up together with its words is often not read. */
function useSaid(words: ReactNode) {
  const isFocused = useFocused();
  const tell = useEffectEvent(() => isFocused && typeof words === 'string' && screenReader.announce(words));
  useEffect(() => void tell(), [words]);
}

type LineProps = {
  children: ReactNode;
  /** Said when it comes or changes. */
  spoken?: boolean;
  quiet?: boolean;
};

export function Line({ children, spoken = false, quiet = false }: LineProps) {
  const { muted, body } = useDev2();
  useSaid(spoken && children);
  return (
    <DText s="body.sm" color={quiet ? muted : body}>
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

export function NoteTitle({ children }: { children: ReactNode }) {
  useSaid(children);
  return <DText s="row.strong">{children}</DText>;
}

const styles = StyleSheet.create({ note: { gap: space.g8 } });
