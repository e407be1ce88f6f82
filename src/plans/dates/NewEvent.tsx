/*
 * Takes a new date from the address to a saved event. `NewEvent` lets `ForRoom` settle the circle
 * and mounts the form under that circle's id, so another circle starts with fresh state. The form
 * keeps its words in drafts named after the circle, and day and time travel as one packed text
 * that `whenIn` unpacks on every render. Saving notes the attempt first, then sends it; only
 * success clears the drafts and leaves, so a failed save can be tried again from the same words.
 */
import { useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { fieldsIn, idOf } from '@/backend/models/fields';
import { dateAt, packWhen } from '@/dayKey';
import { space } from '@/design/tokens/dev2Scales';
import { uuid } from '@/platform/kept/random';
import { screenReader } from '@/platform/keys/screenReader';
import { useDraft } from '@/rooms/drafts';
import { useBack } from '@/ui/back';
import { DateField } from '@/ui/classic/dates/DateField';
import { Field } from '@/ui/dev2/settings/Field';
import { Page } from '@/ui/dev2/settings/Page';
import { Stack } from '@/ui/dev2/settings/spacing';
import { Kicker, Said } from '@/ui/dev2/settings/texts';
import { dayKey } from '../data/days';
import { makeEvent } from '../data/events';
import { ForRoom } from '../ForRoom';
import { FormHead } from '../goals/FormHead';
import { useNow } from '../useNow';
import { draftFor, whenIn } from './when';

/** A new date for a circle or a couple. */
export function NewEvent() {
  const { room, day } = useLocalSearchParams<{ room?: string; day?: string }>();
  return (
    <ForRoom title="New date" loading="Loading your circles" param={room}>
      {({ id }) => <RealNewEvent key={id} roomId={id} day={day} />}
    </ForRoom>
  );
}

type Props = { roomId: string; /** The day that was asked for. */ day?: string };

export function RealNewEvent({ roomId, day: asked }: Props) {
  const leave = useBack().go;
  const [title, setTitle, clearTitle] = useDraft(`event:new:${roomId}:title`);
  // One draft holds day, hour and minute together, so every change has to write all three back
  // with `packWhen`.
  const [when, setWhen, clearWhen] = useDraft(`event:new:${roomId}:when`);
  const [place, setPlace, clearPlace] = useDraft(`event:new:${roomId}:place`);
  const [tried, setTried, clearTried] = useDraft(`event:new:${roomId}:tried`);
  const [newId] = useState(uuid); // every attempt to save names the same date
  const [saving, setSaving] = useState(false);
  const [error, setError] = useFailure();
  const now = useNow();
  const today = dayKey(now);
  // With nothing chosen, or a draft that can't be read, this gives a null day and 19:00, so the
  // hour and minute are numbers even before a day is picked.
  const { day, hour, minute } = whenIn(when, now);
  const canSave = title.trim() !== '' && day !== null;
  // A time can be picked before a day. Packing needs a day, so today stands in: 18:30 picked first
  // gives today at 18:30.
  const setTime = (h: number, m: number) => setWhen(packWhen(day ?? today, h, m));

  // A day from the address replaces whatever time the draft held, at 19:00. When `draftFor` gives
  // null, the draft stays as it was.
  useEffect(() => {
    const draft = draftFor(asked, dayKey(new Date()));
    if (draft) setWhen(draft);
  }, [asked]);

  async function save() {
    const at = day && dateAt(day, hour, minute);
    if (!at || !canSave) return setError('Add a name, and choose a day and a time.');
    setSaving(true);
    setError(null);
    // The order matters: the id is chosen from the last attempt, then noted before the request
    // goes out. If the answer is lost and the form closed, the note is still there to find the
    // same id again.
    const id = triedId(tried, title, day) ?? newId;
    setTried(JSON.stringify({ id, title, day }));
    try {
      await makeEvent(roomId, { id, title, at, place });
      clearTitle();
      clearWhen();
      clearPlace();
      clearTried();
      leave();
      screenReader.announce('Date saved');
    } catch (failure) {
      report(failure, 'event.new');
      setError(humanError(failure, "Your date didn't save. Your words are still here. Try again."));
      setSaving(false);
    }
  }

  const head = (
    <FormHead
      title="New date"
      action={saving ? 'Saving' : 'Save'}
      actionEnabled={canSave && !saving}
      onAction={save}
      onCancel={leave}
    />
  );
  return (
    <Page head={head}>
      <Stack gap={space.g18}>
        <Field
          label="What's happening?"
          accessibilityLabel="Name of the date"
          placeholder="Give it a name"
          maxLength={120}
          value={title}
          onChangeText={setTitle}
        />
        <View style={{ gap: space.g8 }}>
          <Kicker>When</Kicker>
          <DateField
            label="Day and time"
            placeholder="Choose a day and time"
            value={day}
            min={today}
            onChange={(picked) => setWhen(packWhen(picked, hour, minute))}
            time={{ hour, minute, onChange: setTime }}
          />
        </View>
        <Field label="Where" placeholder="Optional" maxLength={80} value={place} onChangeText={setPlace} />
        <Said error>{error}</Said>
      </Stack>
    </Page>
  );
}

/**
 * The id of a date that was tried before this form was left and opened again: perhaps only the answer was lost. On another
 * day it is another one.
 */
function triedId(tried: string, title: string, day: string): string | null {
  // Title and day must both match the last attempt. A changed hour or place keeps the id, while a
  // changed title gives null and the caller falls back to `newId`.
  const last = fieldsIn(tried);
  return last.title === title && last.day === day ? idOf(last.id) : null;
}
