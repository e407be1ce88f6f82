const fieldsOf = (value: unknown): Record<string, unknown> | null =>
  typeof value === 'object' && value !== null ? { ...value } : null;

/** The data of a push, from what the phone hands a background task. Empty when it hands over something else. */
export function pushData(payload: unknown): Record<string, unknown> {
  const { data: given, actionIdentifier }: Record<string, unknown> = Object(payload);
  if (actionIdentifier !== undefined) return {}; // a tap on a notification
  const data = fieldsOf(given) ?? {};
  const { dataString, body } = data;
  if (typeof dataString === 'string') {
    const unpacked = parse(dataString);
    if (unpacked === undefined) return {};
    const fields = fieldsOf(unpacked);
    if (fields) return fields;
  }
  return (typeof body === 'string' && fieldsOf(parse(body))) || data;
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
