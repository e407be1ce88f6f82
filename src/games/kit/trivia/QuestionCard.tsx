/*
 * Shows a question under its kicker on a Glass card; the question is the header for screen
 * readers, and short ones still get a card 150 high.
 */
import { GText } from '../look/GText';
import { useTrivia } from '../look/gameLook';
import { Glass } from './Glass';

export function QuestionCard({ kicker, question }: { kicker: string; question: string }) {
  return (
    <Glass top={0.11} drop style={{ minHeight: 150, justifyContent: 'center', gap: 8, padding: 20 }}>
      <GText size={11} ls={0.9} upper color={useTrivia().accT}>
        {kicker}
      </GText>
      <GText size={24} lh={31} weight="600" accessibilityRole="header">
        {question}
      </GText>
    </Glass>
  );
}
