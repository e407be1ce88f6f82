import { useTrivia } from '@/games/kit/look/gameLook';
import { accentGround } from '@/games/kit/trivia/triviaButtons';
import { Segments } from '@/ui/dev2/Segmented';

type Props<Key extends string> = {
  items: readonly { key: Key; label: string }[];
  value: Key;
  /** Without it the choice only shows. */
  onChange?: (key: Key) => void;
};

/** One of two, in the look of the game. */
export function BkSwitch<Key extends string>(props: Props<Key>) {
  const t = useTrivia();
  return (
    <Segments
      {...props}
      edge={0}
      track={{ backgroundColor: t.w(0.08), borderRadius: 16 }}
      pill={accentGround(t)}
      cellHeight={40}
      ink={t.onAccent}
      idleInk={t.w(0.75)}
    />
  );
}
