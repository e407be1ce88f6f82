/** Says yes to every `in`. By that, libraries tell what belongs to the native side and must not be copied. */
export const hostObject = <Members extends object>(members: Members) => new Proxy(members, { has: () => true });

/** A part of the native side. What nobody has written takes anything, and answers what `missing` does. */
export function nativeObject(members: Record<PropertyKey, unknown>, missing: () => unknown = () => undefined) {
  const isMissing = (name: PropertyKey) => typeof name === 'string' && name !== 'then' && !(name in members);
  return new Proxy(members, { has: () => true, get: (_, name) => (isMissing(name) ? missing : members[name]) });
}
