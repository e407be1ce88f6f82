import { StyleSheet, Text } from 'react-native';
import { enterKey } from '@/platform/keys/enterKey';
import { openLink } from './openLink';
import { splitLinks } from './splitLinks';

type Props = {
  text: string;
  /** A hold on a link does what one on the words around it does. */
  onHold?: () => void;
};

/** The words of a message with their links. It stands inside a text, which gives it its look. */
export function LinkedText({ text, onHold }: Props) {
  return splitLinks(text).map((part, index) =>
    part.url === undefined ? part.text : <Link key={index} text={part.text} url={part.url} onHold={onHold} />,
  );
}

function Link({ text, url, onHold }: Props & { url: string }) {
  return (
    <Text
      {...enterKey}
      accessibilityRole="link"
      suppressHighlighting
      onPress={() => openLink(url)}
      onLongPress={onHold}
      style={styles.link}
    >
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({ link: { textDecorationLine: 'underline' } });
