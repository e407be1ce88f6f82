/*
 * Kills a process while it writes to a database folder, and opens a folder whose data claims
 * another Postgres version. The first test reads the row numbers that a child process prints,
 * tries to open the same folder midway, then kills the child, opens the folder again and compares
 * the rows with the last number it read.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { expect, it } from 'vitest';
import { openDatabase } from './open';

/** Opens the folder named by its first argument and writes rows, each named on a line once it is acknowledged. */
const WRITER = `
  const { openDatabase } = require(${JSON.stringify(join(__dirname, 'open.ts'))});
  (async () => {
    const db = await openDatabase({ folder: process.argv[1], address: null });
    await db.exec('create table if not exists writes (n int)');
    for (let n = 1; ; n++) {
      await db.query('insert into writes values ($1)', [n]);
      process.stdout.write(n + '\\n');
    }
  })();`;

it('loses nothing that was acknowledged when the process is killed, and keeps others out until then', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'velmora-crash-'));
  const writer = spawn(process.execPath, ['--require', 'tsx/cjs', '-e', WRITER, folder], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  let acknowledged = 0;
  let refusal = '';
  for await (const line of createInterface({ input: writer.stdout })) {
    acknowledged = Number(line);
    // The child still runs here and holds the folder, so this open has to fail. Should it succeed,
    // `String` turns the database into a text without the expected words.
    if (acknowledged === 40) {
      refusal = await openDatabase({ folder, address: null }).then(String, (error: Error) => error.message);
    }
    // Lines that were already in the pipe still arrive after the kill, so the count may end above
    // 100.
    if (acknowledged >= 100) writer.kill('SIGKILL');
  }
  // The output can end before the exit is reported. After the exit, waiting for the event would
  // never finish.
  if (writer.signalCode === null) await once(writer, 'exit');
  expect(writer.signalCode).toBe('SIGKILL');
  expect(refusal).toContain('is in use');

  const db = await openDatabase({ folder, address: null });
  const { rows } = await db.query<{ n: number }>('select n from writes order by n');
  expect(rows.slice(0, acknowledged)).toEqual(Array.from({ length: acknowledged }, (_, i) => ({ n: i + 1 })));
  // The kill can fall between a commit and its line, and the child waits for each insert before
  // the next. With 104 lines read, 104 or 105 rows are right.
  expect(rows.length - acknowledged).toBeLessThanOrEqual(1);
  await db.close();
  await rm(folder, { recursive: true });
}, 60_000);

it('says why data that another version made does not open', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'velmora-old-'));
  await openDatabase({ folder, address: null }).then((db) => db.close());
  // The file still exists, so the folder is opened as it is and not filled anew, and Postgres
  // itself refuses the version.
  await writeFile(join(folder, 'PG_VERSION'), '17\n');
  await expect(openDatabase({ folder, address: null })).rejects.toThrow(/initialized by PostgreSQL version 17/);
  await rm(folder, { recursive: true });
}, 60_000);
