import { asCaller, becoming, type Caller } from '../database/caller';
import type { Database, Queryable } from '../database/database';
import { quoteText } from '../database/quoting';
import { noBucket, noObject } from './refusals';

export type Bucket = {
  id: string;
  public: boolean;
  file_size_limit: string | number | null;
  allowed_mime_types: string[] | null;
};

export type StoredObject = {
  id: string;
  bucket_id: string;
  name: string;
  version: string | null;
  created_at: string;
  updated_at: string;
  last_accessed_at: string;
  metadata: { size: number; mimetype: string; cacheControl: string } | null;
  user_metadata: Record<string, unknown> | null;
};

/** A time as the service writes it. */
const time = (column: string) =>
  `to_char(o.${column} at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"') as ${column}`;
const TIMES = ['created_at', 'updated_at', 'last_accessed_at'].map(time).join(', ');
const COLUMNS = `o.id, o.bucket_id, o.name, o.owner, o.owner_id, o.version, ${TIMES}, o.metadata, o.user_metadata`;

/** The bucket, whatever the caller may read of it: its limits hold for everybody. */
export async function findBucket(db: Database, id: string): Promise<Bucket> {
  const { rows } = await db.query<Bucket>(
    `select id, public, file_size_limit, allowed_mime_types from storage.buckets where id = $1`,
    [id],
  );
  if (!rows[0]) throw noBucket();
  return rows[0];
}

/** The buckets that the caller may read; policies hide them from everybody but the service by default. */
export function readBuckets(db: Database, caller: Caller, id: string | null): Promise<unknown[]> {
  return asCaller(db, caller, async (tx) => {
    const sql = `select o.id, o.name, coalesce(o.owner::text, '') as owner, o.public, o.file_size_limit,
        o.allowed_mime_types, ${time('created_at')}, ${time('updated_at')}
      from storage.buckets o where $1::text is null or o.id = $1 order by o.id`;
    return (await tx.query(sql, [id])).rows;
  });
}

export async function findObject(db: Database, caller: Caller, bucket: string, name: string): Promise<StoredObject> {
  const [object] = await findObjects(db, caller, bucket, [name]);
  if (!object) throw noObject();
  return object;
}

/** Those of the named objects that the caller may read. In one round trip, because every picture shown begins here. */
export function findObjects(db: Database, caller: Caller, bucket: string, names: string[]): Promise<StoredObject[]> {
  return db.batch(`${becoming(caller)}
    select ${COLUMNS} from storage.objects o
    where o.bucket_id = ${quoteText(bucket)} and o.name in (${names.map(quoteText).join()})`);
}

export type NewObject = {
  bucket: string;
  name: string;
  owner: string | null;
  version: string;
  metadata: object | null;
  userMetadata: object | null;
};

export async function putObject(tx: Queryable, object: NewObject, upsert: boolean): Promise<string> {
  const id = crypto.randomUUID();
  // Only replacing takes the right to read, so only then the row is read back.
  const replace = `on conflict (bucket_id, name) do update set owner = excluded.owner, owner_id = excluded.owner_id,
    version = excluded.version, metadata = excluded.metadata, user_metadata = excluded.user_metadata, updated_at = now()
    returning id`;
  const { rows } = await tx.query<{ id: string }>(
    `insert into storage.objects (id, bucket_id, name, owner, owner_id, version, metadata, user_metadata)
     values ($1, $2, $3, $4::text::uuid, $4::text, $5, $6, $7) ${upsert ? replace : ''}`,
    [
      id,
      object.bucket,
      object.name,
      object.owner,
      object.version,
      object.metadata && JSON.stringify(object.metadata),
      object.userMetadata && JSON.stringify(object.userMetadata),
    ],
  );
  return rows[0]?.id ?? id;
}

/** Refuses what the policies refuse, or what exists already, before any byte is taken in. */
export async function assertMayPut(db: Database, caller: Caller, object: NewObject, upsert: boolean): Promise<void> {
  const undo = new Error('only tried');
  try {
    await asCaller(db, caller, async (tx) => {
      await putObject(tx, object, upsert);
      throw undo;
    });
  } catch (error) {
    if (error !== undo) throw error;
  }
}

/** Answers what was removed: objects that don't exist or that the caller may not delete are left out. */
export function removeObjects(db: Database, caller: Caller, bucket: string, names: string[]): Promise<StoredObject[]> {
  return asCaller(db, caller, async (tx) => {
    await tx.query(`select set_config('storage.allow_delete_query', 'true', true)`);
    const sql = `delete from storage.objects o where o.bucket_id = $1 and o.name = any ($2::text[]) returning ${COLUMNS}`;
    return (await tx.query<StoredObject>(sql, [bucket, names])).rows;
  });
}

export type Place = { bucket: string; name: string };

export type Listing = {
  prefix: string;
  search: string;
  limit: number;
  offset: number;
  column: 'name' | 'created_at' | 'updated_at' | 'last_accessed_at';
  descending: boolean;
};

/** One level below the prefix: folders first, with nothing but a name, then objects. */
export function listObjects(db: Database, caller: Caller, bucket: string, wanted: Listing): Promise<unknown[]> {
  const order = wanted.descending ? 'desc' : 'asc';
  // A range in byte order instead of LIKE, so that the name index serves.
  const afterPrefix = wanted.prefix.replace(/\/$/, '0');
  return asCaller(db, caller, async (tx) => {
    const { rows } = await tx.query(
      `with below as (
         select *, split_part(substr(name, length($2) + 1), '/', 1) as entry, strpos(substr(name, length($2) + 1), '/') > 0 as deeper
         from storage.objects where bucket_id = $1 and ($2 = '' or (name ~>=~ $2 and name ~<~ $3))
       ), entries as (
         select distinct entry, null::uuid as id, null::timestamptz as created_at, null::timestamptz as updated_at,
           null::timestamptz as last_accessed_at, null::jsonb as metadata from below where deeper
         union all
         select entry, id, created_at, updated_at, last_accessed_at, metadata from below where not deeper
       )
       select o.entry as name, o.id, ${TIMES}, o.metadata from entries o
       where starts_with(lower(o.entry), lower($4))
       order by o.id is not null, o.${wanted.column === 'name' ? 'entry' : wanted.column} ${order}, o.entry ${order}
       limit $5 offset $6`,
      [bucket, wanted.prefix, afterPrefix, wanted.search, wanted.limit, wanted.offset],
    );
    return rows;
  });
}
