import { type Href, router } from 'expo-router';
import { StyleSheet, Text } from 'react-native';
import { reported } from '@/backend/client/report';
import { enterKey } from '@/platform/enterKey';
import { links } from '@/platform/links';
import { inAppPath, splitLinks } from './splitLinks';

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
      onPress={() => open(url)}
      onLongPress={onHold}
      style={styles.link}
    >
      {text}
    </Text>
  );
}

function open(url: string) {
  const path = inAppPath(url);
  if (path) router.navigate(path as Href); // a push would open it twice for two quick taps
  else void links.open(url).catch(reported('chat.link'));
}

const styles = StyleSheet.create({ link: { textDecorationLine: 'underline' } });
