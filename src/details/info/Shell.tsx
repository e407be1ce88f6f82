/*
 * Gives the info pages their common frame: a header with a back button that stays put, and a
 * scrolling area for the content beneath it.
 */
import type { ReactNode } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Enter } from '@/design/motion';
import { ElasticScrollView } from '@/design/scroll/ElasticScrollView';
import { space } from '@/design/tokens/dev2Scales';
import { useBack } from '@/ui/back';
import { xs } from '../kit/chatx';
import { ChatxHeader, ChatxStage } from '../kit/stage';

/** The frame of an info screen. */
export function Shell({ title, children }: { title: string; children: ReactNode }) {
  // Added to the bottom padding, so the last row can be scrolled clear of the system's area at the
  // screen edge.
  const { bottom } = useSafeAreaInsets();
  const back = useBack();
  return (
    <ChatxStage>
      <ChatxHeader title={title} onBack={back.go} />
      <ElasticScrollView
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{
          paddingHorizontal: space.gutter,
          paddingTop: xs.top,
          paddingBottom: bottom + xs.foot,
        }}
      >
        <Enter>{children}</Enter>
      </ElasticScrollView>
    </ChatxStage>
  );
}
