/** Tells an unexpected failure at the terminal. */
export function log(message: string, error?: unknown): void {
  console.error(`[local] ${message}${error === undefined ? '' : `: ${describeError(error)}`}`);
}

/**
 * What went wrong and where, without what people sent: only the name, the code, the message and the way to the place,
 * because drivers hang the values of a statement on their errors.
 */
export function describeError(error: unknown): string {
  if (!(error instanceof Error)) return 'something that is no error was thrown';
  const { code } = error as { code?: unknown };
  const stack = error.stack ?? '';
  const places = stack.slice(Math.max(0, stack.search(/\n\s+at /)));
  return `${error.name}${typeof code === 'string' ? ` ${code}` : ''}: ${clean(error.message)}${places.startsWith('\n') ? places : ''}`;
}

/** Takes out tokens, and the values that Postgres and JSON quote from their input. */
function clean(message: string): string {
  return message
    .replace(/[\w-]{10,}\.[\w-]{10,}\.[\w-]{10,}/g, '[token]')
    .replace(/: ".*"/gs, ': [value]')
    .replace(/".*" is not valid JSON/gs, '[text] is not valid JSON');
}
