/*
 * Puts a header above a scrolling body on the shared chat ground. The caller supplies the title or
 * header and the content; the way back comes from useBack and the bottom inset from the safe area,
 * so screens pass neither.
 */
import type { ReactNode } from 'react';
import type { ScrollViewProps } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Enter } from '@/design/motion';
import { ElasticScrollView } from '@/design/scroll/ElasticScrollView';
import { space } from '@/design/tokens/dev2Scales';
import { useBack } from '@/ui/back';
import { xs } from './chatx';
import { ChatxHeader, ChatxStage } from './stage';

type Props = {
  title?: string;
  /** Stands in the header, in place of the title. */
  header?: ReactNode;
  /**
   * Handed unchanged to the scroll view, so a screen can follow the scroll position.
   */
  onScroll?: ScrollViewProps['onScroll'];
  children: ReactNode;
};

/** The frame of a screen about a chat. */
export function Shell({ title, header, onScroll, children }: Props) {
  // Added to the foot padding, so that the last content can scroll clear of the system's bottom
  // bar.
  const { bottom } = useSafeAreaInsets();
  const back = useBack();
  return (
    <ChatxStage>
      <ChatxHeader title={title} onBack={back.go}>
        {header}
      </ChatxHeader>
      <ElasticScrollView
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        onScroll={onScroll}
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
