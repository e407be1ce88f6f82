/*
 * Sets out the birthday field and picker with fixed props, one export for each look, and with
 * handlers that do nothing.
 */
import { LookPage } from '@/testing/lookPage';
import { BirthdayField } from './BirthdayField';
import { BirthdayPicker } from './BirthdayPicker';

const nothing = () => {};
/**
 * 1992 is a leap year, so this date passes the check.
 */
const leap = { month: 2, day: 29, year: 1992 };

export const Fields = () => (
  <LookPage>
    <BirthdayField value={null} onChange={nothing} />
    <BirthdayField value={leap} aside="Pisces" onChange={nothing} />
    <BirthdayField value={{ month: 9, day: 30, year: null }} label="First kiss" future onChange={nothing} />
  </LookPage>
);
Fields.shortNames = /^Birthday: /; // without the sign

const picker = { label: 'Birthday', yearNote: 'Only you ever see the year.', onChange: nothing, onClose: nothing };
export const Picker = () => <BirthdayPicker {...picker} value={leap} future={false} removable />;
/**
 * 1993 has no 29 February, so the sentence shows and Done is disabled.
 */
export const PickerOfNoDay = () => (
  <BirthdayPicker {...picker} value={{ ...leap, year: 1993 }} future={false} removable />
);
/**
 * Without a value it opens at 1 January, with neither a sign nor Delete.
 */
export const PickerOfTheFuture = () => <BirthdayPicker {...picker} value={null} future removable={false} />;
