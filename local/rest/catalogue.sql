-- What the API can reach, as one JSON text. The search path is empty here, so every type comes with its schema.
select json_build_object(
  'first', (
    select to_regproc(substring(s from $$= *'(.+)'$$))::text
    from supabase_migrations.schema_migrations m, unnest(m.statements) s
    where s ~* '^alter role authenticator set pgrst\.db_pre_request' order by m.version desc limit 1),
  'tables', (
    select coalesce(json_agg(json_build_object(
      'id', c.oid::int8, 'schema', n.nspname, 'name', c.relname,
      'columns', (
        select coalesce(json_agg(json_build_object('name', a.attname, 'type', format_type(a.atttypid, a.atttypmod))), '[]')
        from pg_attribute a where a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped),
      'keys', (
        select coalesce(json_agg(json_build_object('primary', k.contype = 'p', 'columns', (
          select json_agg(a.attname order by a.attnum) from pg_attribute a
          where a.attrelid = k.conrelid and a.attnum = any (k.conkey)))), '[]')
        from pg_constraint k where k.conrelid = c.oid and k.contype in ('p', 'u')))), '[]')
    from pg_class c join pg_namespace n on n.oid = c.relnamespace
    where c.relkind in ('r', 'p', 'v', 'm', 'f') and n.nspname = any (current_setting('rest.schemas')::text[])),
  'links', (
    select coalesce(json_agg(json_build_object(
      'name', k.conname, 'from', k.conrelid::int8, 'to', k.confrelid::int8,
      'columns', (
        select json_agg(json_build_array(a.attname, b.attname) order by u.place)
        from unnest(k.conkey, k.confkey) with ordinality as u (here, there, place)
        join pg_attribute a on a.attrelid = k.conrelid and a.attnum = u.here
        join pg_attribute b on b.attrelid = k.confrelid and b.attnum = u.there))), '[]')
    from pg_constraint k where k.contype = 'f' and k.conparentid = 0),
  'procedures', (
    select coalesce(json_agg(json_build_object(
      'schema', n.nspname, 'name', p.proname, 'many', p.proretset, 'writes', p.provolatile = 'v',
      'answer', case
        when p.prorettype = 'void'::regtype then 'nothing'
        when t.typtype = 'c' or t.typname = 'record' or p.proargmodes && '{o,b,t}' then 'row'
        else 'value' end,
      'arguments', (
        select coalesce(json_agg(json_build_object(
          'name', i.name, 'type', format_type(i.type, null), 'optional', i.place > p.pronargs - p.pronargdefaults) order by i.place), '[]')
        from (
          select coalesce(a.name, '') as name, a.type, row_number() over (order by a.place) as place
          from unnest(coalesce(p.proallargtypes, p.proargtypes::oid[]), p.proargnames, p.proargmodes)
            with ordinality as a (type, name, mode, place)
          where coalesce(a.mode, 'i') in ('i', 'b')) i))), '[]')
    from pg_proc p join pg_namespace n on n.oid = p.pronamespace join pg_type t on t.oid = p.prorettype
    where p.prokind = 'f' and n.nspname = any (current_setting('rest.schemas')::text[]))
)::text as catalogue
