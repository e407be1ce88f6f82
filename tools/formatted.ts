import { format } from 'oxfmt';
import style from '../.oxfmtrc.json';

/** What a command writes into a file, as the check of the formatting wants it. */
export async function formatted(file: string, text: string): Promise<string> {
  const { code, errors } = await format(file, text, style as Parameters<typeof format>[2]);
  if (errors.length > 0) throw new Error(errors.map(({ message }) => message).join('\n'));
  return code;
}
