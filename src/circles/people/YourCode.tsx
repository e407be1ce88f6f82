/*
 * Shows the user's code with its QR picture, and offers to share it, choose another or draw a
 * random one. The code, the error and the status live in a store made once per mount, which starts
 * reading when the view is mounted and lets go when it is unmounted. The view itself keeps only
 * whether the field is open and what is typed in it. Saving and shuffling go through one runner
 * that knows which of them is running, and each closes the field only when the change succeeded.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { onBackOnline } from '@/backend/client/online';
import { Shimmer } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { onFrontChange } from '@/platform/background/foreground';
import { sharing } from '@/platform/files/sharing';
import { useStore } from '@/store';
import { GShare } from '@/ui/people/glyphs';
import { PButton } from '@/ui/people/PButton';
import { pgap } from '@/ui/people/pgap';
import { PPill } from '@/ui/people/PPill';
import { QrCard, QrPlace } from '@/ui/people/QrCard';
import { CodeText, FinePrint, Said, SectionTitle } from '@/ui/people/texts';
import { myCode, setMyCode, shuffleMyCode } from '@/rooms/people/connections';
import { useOneAtATime } from '../useOneAtATime';
import { createOwnCode } from './ownCode';
import { connectLink, SHORTEST_CODE } from './personalCode';
import { PersonalCodeField } from './PersonalCodeField';

/** Room for what the field asks for, in dp. */
const HINT = 220;

const calls = { read: myCode, set: setMyCode, shuffle: shuffleMyCode, onFrontChange, onBackOnline };

/** The code by which others find the user, to be shown, shared and changed. */
export function YourCode({ first }: { first: boolean }) {
  // The initialiser keeps one store for the life of the view. A second one would forget the code
  // and have to read it again.
  const [own] = useState(() => createOwnCode(calls));
  // Start returns its own release, which the effect hands to React as the cleanup, so the
  // listeners go with the view.
  useEffect(() => own.start(), [own]);
  const { code, error, status } = useStore(own.state);
  const { running, run } = useOneAtATime<'save' | 'shuffle'>();
  const [isEditing, setEditing] = useState(false);
  const [wanted, setWanted] = useState('');
  const { fontScale } = useWindowDimensions();

  // Opens the field or closes it again. What was typed stays for the next opening, while an error
  // about an earlier try goes.
  function edit() {
    setEditing(!isEditing);
    own.clearError();
  }
  // On a refusal the field stays open with its text, so the user can alter it beside the error. It
  // is emptied only after the code was stored.
  async function save() {
    if (!(await own.save(wanted))) return;
    setEditing(false);
    setWanted('');
  }
  async function shuffle() {
    if (await own.shuffle()) setEditing(false);
  }

  // The field asks for 220 dp times the font scale, so at 1.3 it wants 286. When that and the
  // button don't fit side by side, the button wraps below.
  return (
    <View style={styles.section}>
      <SectionTitle title="Your code" first={first} />
      <CodeToShow code={code} />
      <View style={styles.row}>
        <PPill size="lg" kind="raised" label="Choose my own code" onPress={edit} />
        <PPill size="lg" kind="raised" label="New random code" onPress={() => run('shuffle', shuffle)} />
      </View>
      {isEditing && (
        <View style={styles.row}>
          <PersonalCodeField
            autoFocus
            placeholder="6 to 12 letters and numbers"
            accessibilityLabel="Your new code"
            value={wanted}
            onChange={(typed) => {
              setWanted(typed);
              // An error speaks of the code that was sent, which is no longer the one in the
              // field.
              own.clearError();
            }}
            maxFontSizeMultiplier={1.3}
            style={[styles.field, { flexBasis: HINT * fontScale }]}
          />
          <PButton
            kind="raised"
            label="Save"
            busy={running === 'save'}
            disabled={wanted.length < SHORTEST_CODE}
            onPress={() => void run('save', save)}
          />
        </View>
      )}
      <Said error>{error}</Said>
      <Said>{status}</Said>
    </View>
  );
}

/**
 * Null means the code isn't known yet, so placeholders fill its space and there is nothing to
 * share. The label puts a space between the characters, as in A D A 2 3 4, so that it can be read
 * out one by one.
 */
function CodeToShow({ code }: { code: string | null }) {
  const { accent } = useDev2();
  // Being async turns an error thrown at once into a rejection too, so the one catch at the button
  // covers both.
  const share = async () => code && sharing.text(`Add me on Velmora: ${connectLink(code)}`);
  return (
    <View style={styles.shown}>
      {code === null ? <QrPlace /> : <QrCard value={connectLink(code)} label={`QR code for your code, ${code}`} />}
      <View style={styles.beside}>
        {code === null ? (
          <View accessible accessibilityRole="progressbar" accessibilityLabel="Your code is loading">
            <View aria-hidden>
              <Shimmer height={30} radius={radius.tile} />
            </View>
          </View>
        ) : (
          <CodeText code={code} label={`Your code ${Array.from(code).join(' ')}`} />
        )}
        <FinePrint>Only people with this code can ask to connect.</FinePrint>
        {code !== null && (
          <PPill
            kind="wash"
            size="md"
            fontSize={12.5}
            icon={<GShare color={accent.text} />}
            label="Share"
            accessibilityLabel="Share your code"
            onPress={() => share().catch(() => {})} // the user sees that nothing was sent
          />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: pgap.section },
  shown: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: pgap.qr },
  beside: { flex: 1, minWidth: 120, gap: pgap.under },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: pgap.chips },
  field: { flexGrow: 1, flexShrink: 1 },
});
