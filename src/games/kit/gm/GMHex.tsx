import { GameHex } from '../look/GameHex';
import { useGM } from '../look/gameLook';
import { initialOf } from '../look/players';

type Props = {
  name: string;
  you: boolean;
  /** Around the one whose move it is. */
  ring?: boolean;
  w?: number;
  h?: number;
  inner?: { w: number; h: number };
  /** Of the letter. */
  size?: number;
};

/** One of the two who play. */
export function GMHex({ name, you, ring = false, w = 34, h = 38, inner = { w: 29, h: 33 }, size = 13 }: Props) {
  const gm = useGM();
  const { bg, fg } = you ? gm.you : gm.other;
  const ringed = { ring: ring ? gm.acc : bg, inner };
  return <GameHex w={w} h={h} bg={bg} fg={fg} letter={initialOf(name)} size={size} weight="400" {...ringed} />;
}
