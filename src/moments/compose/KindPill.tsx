/*
 * Draws a row of three tabs from a fixed list and marks the one that equals the given value. The
 * choice belongs to the caller: a press just reports its kind, and the mark moves when the new
 * value comes back in.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { IconCamera, IconChat, IconVideo } from '@/ui/dev2/icons';
import type { MomentKind } from './composerState';

/**
 * The tabs appear in this order. `as const` keeps the keys as literal types, so that they can be
 * handed to `onChange` as a `MomentKind`; plain strings would not compile.
 */
const KINDS = [
  { key: 'text', label: 'Text', icon: IconChat },
  { key: 'photo', label: 'Photo', icon: IconCamera },
  { key: 'video', label: 'Video', icon: IconVideo },
] as const;

type Props = { value: MomentKind; onChange: (kind: MomentKind) => void };

/** Words, a photo or a video. */
export function KindPill({ value, onChange }: Props) {
  const { accent, body, onAccent, over, page } = useDev2();
  return (
    <View role="tablist" style={[styles.pill, { backgroundColor: alpha(page, 0.7), borderColor: over(0.12) }]}>
      {KINDS.map(({ key, label, icon: Icon }) => {
        // Pressing the tab that is already on calls `onChange` again, so the caller has to cope
        // with an unchanged kind.
        const isOn = key === value;
        const ink = isOn ? onAccent : body;
        return (
          <Press
            key={key}
            role="tab"
            aria-selected={isOn}
            accessibilityLabel={label}
            hitSlop={4}
            onPress={() => onChange(key)}
            style={[styles.tab, isOn && { backgroundColor: accent.base }]}
          >
            <Icon size={15} color={ink} />
            <DText s="meta" weight={isOn ? '600' : '400'} color={ink} maxFontSizeMultiplier={1.2}>
              {label}
            </DText>
          </Press>
        );
      })}
    </View>
  );
}

/**
 * A tab is at least 36 high, and the hit slop of 4 on each side brings the touch area to 44. Being
 * a minimum, the height can grow with enlarged text.
 */
const styles = StyleSheet.create({
  pill: { flexDirection: 'row', alignSelf: 'center', padding: 3, borderWidth: 1, borderRadius: radius.pill },
  tab: {
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g5,
    paddingHorizontal: space.g12,
    borderRadius: radius.pill,
  },
});
