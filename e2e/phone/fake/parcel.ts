import type { Realm } from './realm';

/** A value on its way from one realm to another. */
export class Parcel {
  /** By which the scripts of react-native-worklets know it. */
  readonly __serializableRef = true;

  /** `open` makes the value in a realm. */
  constructor(readonly open: (realm: Realm) => unknown) {}
}

/** Opens it once in each realm. */
export function kept(open: Parcel['open']): Parcel['open'] {
  const values = new Map<Realm, unknown>();
  return (realm) => {
    if (!values.has(realm)) values.set(realm, open(realm));
    return values.get(realm);
  };
}

const scalar = (value: unknown) => new Parcel(() => value);

/** Some lists have gaps. */
export const listOf = (parcels: (Parcel | undefined)[]) =>
  new Parcel((realm) => realm.global.Array.from(parcels, (parcel) => parcel?.open(realm)));

export const objectOf = (parcels: Record<string, Parcel>) =>
  new Parcel((realm) => {
    const entries = Object.entries(parcels).map(([key, parcel]) => [key, parcel.open(realm)]);
    return realm.global.Object.fromEntries(entries);
  });

const makers = {
  String: scalar,
  Number: scalar,
  Boolean: scalar,
  Null: () => scalar(null),
  Undefined: () => scalar(undefined),
  HostObject: scalar,
  Array: listOf,
  Object: objectOf,
};

/** Both realms have these, under names of their own. */
export const parcelMakers = (prefix: string) =>
  Object.fromEntries(Object.entries(makers).map(([kind, make]) => [`${prefix}${kind}`, make]));
