import { useState } from 'react';
import { Modal } from 'react-native';
import { useReduceMotion } from '@/design/motion/reducedMotion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Icon } from '@/ui/icon';
import { IconButton } from '@/ui/dev2/IconButton';
import { IconGear, IconHome } from '@/ui/dev2/icons';
import { ListGroup } from '@/ui/dev2/ListGroup';
import { ListRow } from '@/ui/dev2/ListRow';
import { Sheet } from '@/ui/dev2/Sheet';
import { SheetScroll } from '@/ui/dev2/SheetScroll';
import { opens } from './opens';

export type HomeMenuEntry = { key: string; title: string; icon: Icon; onPress: () => void };

const LAYOUT: HomeMenuEntry = {
  key: 'layout',
  title: 'Home layout',
  icon: IconHome,
  onPress: opens('/home-layout'),
};

/** What can be done from the home tab, behind a button. */
export function HomeMenu({ entries }: { entries: readonly HomeMenuEntry[] }) {
  const { text } = useDev2();
  const [isOpen, setOpen] = useState(false);
  /** A browser fades the window out with its sheet still in it. The next opening needs a new one. */
  const [openings, setOpenings] = useState(0);
  const isStill = useReduceMotion();
  const close = () => setOpen(false);
  function open() {
    setOpenings(openings + 1);
    setOpen(true);
  }
  return (
    <>
      <IconButton size={40} label="Settings" onPress={open}>
        <IconGear color={text} />
      </IconButton>
      <Modal
        visible={isOpen}
        accessibilityLabel="Settings"
        transparent
        statusBarTranslucent
        navigationBarTranslucent
        animationType={isStill ? 'none' : 'fade'}
        onRequestClose={close}
      >
        <Sheet key={openings} kicker="Home" title="Settings" onClose={close}>
          <SheetScroll>
            <ListGroup>
              {[LAYOUT, ...entries].map(({ key, title, icon: Glyph, onPress }) => (
                <ListRow
                  key={key}
                  title={title}
                  icon={<Glyph size={18} strokeWidth={1.6} color={text} />}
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
      </Modal>
    </>
  );
}
