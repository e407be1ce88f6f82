import type { ComponentProps } from 'react';
import { Field } from '@/ui/people/Field';
import { personalCodeOf } from './personalCode';

type Props = Omit<ComponentProps<typeof Field>, 'code' | 'onChange' | 'onChangeText'> & {
  /** Gets capitals and digits alone, and no more than a code has. */
  onChange: (code: string) => void;
};

export const PersonalCodeField = ({ onChange, ...field }: Props) => (
  <Field {...field} code onChangeText={(text) => onChange(personalCodeOf(text))} />
);
