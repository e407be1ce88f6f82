/*
 * Heads the consent, watch and setup pages of hot and cold, and words the sentence about who hides
 * that those pages hand in as the heading's text.
 */
import { Enter } from '@/design/motion/Enter';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';

/** Who hides; nobody is named before that is known. */
export const hidingLine = (hider: string | undefined): string => {
  // The exact text "You" stands for the user and gets its own verb form; "Ana" gives "Ana hides."
  // and undefined "One of you hides."
  const who = hider === 'You' ? 'You hide.' : `${hider ?? 'One of you'} hides.`;
  return `${who} Everyone else follows the heat.`;
};

export function HcHead({ children }: { children: string }) {
  const { accT, w } = useTrivia();
  return (
    <Enter style={{ gap: 6 }}>
      <GText size={12} ls={1} upper color={accT}>
        Nearby game
      </GText>
      <GText size={30} lh={36} weight="700" accessibilityRole="header" maxFontSizeMultiplier={1.25}>
        Hot & Cold
      </GText>
      <GText size={15} lh={21} color={w(0.7)}>
        {children}
      </GText>
    </Enter>
  );
}
