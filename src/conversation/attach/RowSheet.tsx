import { useRef, useState } from 'react';
import { View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { ListGroup } from '@/ui/dev2/ListGroup';
import { ListRow } from '@/ui/dev2/ListRow';
import { Sheet } from '@/ui/dev2/Sheet';
import { SheetScroll } from '@/ui/dev2/SheetScroll';
import type { Icon } from '@/ui/icon';
import { OverScreen } from '@/ui/parts/OverScreen';

export type SheetRow = {
  /** No two rows have the same. */
  title: string;
  sub?: string;
  icon: Icon;
  /** Without it the row can't be pressed. */
  onPress?: () => void;
};

type Props = {
  title: string;
  rows: readonly SheetRow[];
  /** Called once, when the sheet has left. */
  onClose: () => void;
};

/** Things to do, in a sheet above the screen. It leaves with the first press. */
export function RowSheet({ title, rows, onClose }: Props) {
  const { muted } = useDev2();
  const [isOpen, setOpen] = useState(true);
  const leave = () => setOpen(false);
  const hasActed = useRef(false); // two presses can come before anything is drawn again
  return (
    <OverScreen label={title} fades={false} onClose={leave}>
      <Sheet title={title} open={isOpen} onLeave={leave} onClose={onClose}>
        <SheetScroll>
          <ListGroup>
            {rows.map(({ icon: Sign, onPress, ...words }) => {
              const row = { ...words, icon: <Sign size={18} strokeWidth={1.6} color={muted} /> };
              const act = () => {
                if (!isOpen || hasActed.current) return;
                hasActed.current = true;
                leave();
                onPress?.();
              };
              return onPress ? (
                <ListRow key={row.title} {...row} onPress={act} />
              ) : (
                <View
                  key={row.title}
                  accessible
                  accessibilityRole="button"
                  accessibilityLabel={row.title}
                  aria-disabled
                >
                  <ListRow {...row} dim />
                </View>
              );
            })}
          </ListGroup>
        </SheetScroll>
      </Sheet>
    </OverScreen>
  );
}
