import { Shimmer } from '@/design/motion/Shimmer';
import { Toggle as Dev2Toggle } from '../Toggle';

type Props = { value: boolean; onChange: (value: boolean) => void; label: string; disabled?: boolean };

/** The switch of a settings row. */
export function Toggle(props: Props) {
  return <Dev2Toggle {...props} small />;
}

/** Stands where a switch will be once its setting is known. */
export function ToggleSkeleton() {
  return <Shimmer width={44} height={26} radius={13} />;
}
