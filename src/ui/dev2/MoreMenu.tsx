import { type ReactNode, useState } from 'react';
import { Modal, ScrollView } from 'react-native';
import { useReduceMotion } from '@/design/motion/reducedMotion';
import { ListGroup } from './ListGroup';
import { ListRow } from './ListRow';
import { Sheet } from './Sheet';

export type MoreMenuItem = { key: string; title: string; icon?: ReactNode; onPress: () => void };

type Props = {
  kicker?: string;
  items: readonly MoreMenuItem[];
  /** Draws what opens the menu. */
  button: (open: () => void) => ReactNode;
};

const TITLE = 'More';

/** Actions behind a button, in a sheet. */
export function MoreMenu({ kicker, items, button }: Props) {
  const [isOpen, setOpen] = useState(false);
  /** A browser fades the window out with its sheet still in it. The next opening needs a new one. */
  const [openings, setOpenings] = useState(0);
  const still = useReduceMotion();
  const close = () => setOpen(false);
  function open() {
    setOpenings(openings + 1);
    setOpen(true);
  }
  return (
    <>
      {button(open)}
      <Modal
        visible={isOpen}
        accessibilityLabel={TITLE}
        transparent
        statusBarTranslucent
        navigationBarTranslucent
        animationType={still ? 'none' : 'fade'}
        onRequestClose={close}
      >
        <Sheet key={openings} kicker={kicker} title={TITLE} onClose={close}>
          <ScrollView>
            <ListGroup>
              {items.map(({ key, title, icon, onPress }) => (
                <ListRow
                  key={key}
                  title={title}
                  icon={icon}
                  onPress={() => {
                    if (!isOpen) return; // the second press of two quick ones, on the fading window
                    close();
                    onPress();
                  }}
                />
              ))}
            </ListGroup>
          </ScrollView>
        </Sheet>
      </Modal>
    </>
  );
}
