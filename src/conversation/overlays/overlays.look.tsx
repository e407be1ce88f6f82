/*
 * Sets up the overlays as still scenes, with made-up content and handlers that do nothing. `Held`
 * draws a message together with its menu, and the exported scenes place it, the report sheet and
 * the two toasts on a `Page` that fills the window in the theme's background.
 */
import { type ReactNode, useEffect } from 'react';
import { View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';
import { QUICK_REACTIONS } from '@/expressions/reactions/quickReactions';
import { ReactionRow } from '@/expressions/reactions/ReactionRow';
import { IconCopy, IconStar } from '@/ui/dev2/icons';
import { IconBin } from '@/ui/dev2/settings/icons';
import { IconFlag, IconReply } from '../base/glyphs';
import { MessageMenu } from './MessageMenu';
import { ReportSheet } from './ReportSheet';
import { Toast } from './Toast';
import { useUndoToast } from './useUndoToast';

const nothing = () => {};
const actions = [
  { label: 'Reply', icon: IconReply, onPress: nothing },
  { label: 'Star', icon: IconStar, onPress: nothing },
  { label: 'Copy', icon: IconCopy, onPress: nothing },
  { label: 'Delete for me', icon: IconBin, danger: true, onPress: nothing },
  { label: 'Delete for everyone', icon: IconBin, danger: true, onPress: nothing },
  { label: 'Report', icon: IconFlag, danger: true, onPress: nothing },
];

/** A message, and the menu that belongs to it. */
function Held({ mine, y }: { mine: boolean; y: number }) {
  // `y` goes both to the drawn message and to the menu's anchor, so the two stay together. The
  // anchor's height of 51 is given by hand and not measured; a change to the padding or the text
  // has to be followed there.
  const { c } = useTheme();
  return (
    <Page>
      <View
        style={{
          position: 'absolute',
          top: y,
          [mine ? 'right' : 'left']: 22,
          padding: 14,
          backgroundColor: c['bg.raised'],
        }}
      >
        <Text>Dinner at eight?</Text>
      </View>
      <MessageMenu
        anchor={{ y, height: 51 }}
        mine={mine}
        quick={['yes', 'soon', 'sorry', 'ha']}
        onQuick={nothing}
        actions={actions}
        reactions={<ReactionRow quick={QUICK_REACTIONS} chosen="❤️" onPick={nothing} onMore={nothing} />}
        onClose={nothing}
      />
    </Page>
  );
}

export const MenuOfAnother = () => <Held mine={false} y={120} />;
export const MenuOfOwn = () => <Held mine y={600} />;

export const Report = () => (
  <Page>
    <ReportSheet what="Maximiliana Fernandes de Almeida" onClose={nothing} />
  </Page>
);

export function Toasts() {
  // The undo strip stands at 160 and the plain toast at 98, so that both can be seen at once.
  const { toast, show } = useUndoToast({ bottom: 160 });
  // An offer can't be made while rendering, so it waits for the effect. `show` keeps its identity
  // between renders, so this runs once on mount, and the pill goes again when its time is up.
  useEffect(() => show('Deleted for you', nothing), [show]);
  return (
    <Page>
      <Toast message="Copied" place={{ bottom: 98 }} />
      {toast}
    </Page>
  );
}

function Page({ children }: { children: ReactNode }) {
  const { c } = useTheme();
  return <View style={{ flex: 1, backgroundColor: c['bg.page'] }}>{children}</View>;
}
