import { chatsLabel, unreadLabel } from '@/ui/unreadLabels';
import { IconBubble, IconHeart, IconHome, IconPerson } from '../icons';
import type { ShellTab } from './shellTab';

export type TabBarProps = {
  active: ShellTab;
  onSelect: (tab: ShellTab) => void;
  onCentre: () => void;
  /** What is unread behind each tab. */
  badges?: Partial<Record<ShellTab, number>>;
  /** Whose avatar the pill variant shows. */
  me?: { userId: string | null; letter: string };
  /** The centre button closes the menu that it opened. */
  open?: boolean;
  /** Whether its screen is, if that can change. */
  inFront?: boolean;
};

/** The bar's buttons. The centre stands between the pairs. */
export const tabButtons = [
  { tab: 'sky', label: 'Home', Icon: IconHome },
  { tab: 'signals', label: 'Circles', Icon: IconBubble },
  { tab: 'us', label: 'Couples', Icon: IconHeart },
  { tab: 'you', label: 'You', Icon: IconPerson },
] as const satisfies { tab: ShellTab; label: string; Icon: unknown }[];

export type TabButton = (typeof tabButtons)[number];

export function spokenLabel({ tab, label }: TabButton, count: number): string {
  if (count <= 0) return label;
  return `${label}, ${tab === 'us' ? unreadLabel(count) : chatsLabel(count)}`;
}
