import { type ReactNode, useState } from 'react';
import { OverScreen } from '../parts/OverScreen';
import { ListGroup } from './ListGroup';
import { ListRow } from './ListRow';
import { Sheet } from './Sheet';
import { SheetScroll } from './SheetScroll';

export type MoreMenuItem = { key: string; title: string; icon?: ReactNode; onPress: () => void };

type Props = {
  kicker?: string;
  title?: string;
  items: readonly MoreMenuItem[];
  /** Draws what opens the menu. */
  button: (open: () => void) => ReactNode;
};

/** Actions behind a button, in a sheet. */
export function MoreMenu({ kicker, title = 'More', items, button }: Props) {
  const [isOpen, setOpen] = useState(false);
  /** A browser fades the window out with its sheet still in it. The next opening needs a new one. */
  const [openings, setOpenings] = useState(0);
  const close = () => setOpen(false);
  function open() {
    setOpenings(openings + 1);
    setOpen(true);
  }
  return (
    <>
      {button(open)}
      <OverScreen label={title} visible={isOpen} onClose={close}>
        <Sheet key={openings} kicker={kicker} title={title} onClose={close}>
          <SheetScroll>
            <ListGroup>
              {items.map(({ key, onPress, ...item }) => (
                <ListRow
                  key={key}
                  {...item}
                  onPress={() => {
                    if (!isOpen) return; // the second press of two quick ones, on the fading window
                    close();
                    onPress();
                  }}
                />
              ))}
            </ListGroup>
          </SheetScroll>
        </Sheet>
      </OverScreen>
    </>
  );
}
