import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { ElasticScrollView } from '@/design/scroll/ElasticScrollView';
import { ObStage, useObInsets } from '../onboarding';

/** What both permission steps stand on. It scrolls where the screen is too low for it. */
export function PermissionPage({ children }: { children: ReactNode }) {
  const { top } = useObInsets();
  return (
    <ObStage>
      <ElasticScrollView
        showsVerticalScrollIndicator={false}
        style={styles.page}
        contentContainerStyle={[styles.content, { paddingTop: top + 12 }]}
      >
        {children}
      </ElasticScrollView>
    </ObStage>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 }, content: { flexGrow: 1 } });
