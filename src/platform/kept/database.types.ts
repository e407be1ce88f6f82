/** No bytes: the browser form gives back others than it got. Store them as Base64. */
export type SqlValue = string | number | null;

/** One connection to an SQLite database. It keeps no queue: whoever needs calls in turn waits for each. */
export type Database = {
  /** Runs any number of statements without values. */
  exec(sql: string): Promise<void>;
  /** Runs one statement and tells how many rows it changed. */
  run(sql: string, values?: readonly SqlValue[]): Promise<number>;
  /** The first row, or null. */
  get<Row>(sql: string, values?: readonly SqlValue[]): Promise<Row | null>;
  all<Row>(sql: string, values?: readonly SqlValue[]): Promise<Row[]>;
  /** Keeps what the task wrote when it resolves, undoes it when it rejects. Calls from elsewhere meanwhile join in. */
  transaction<Result>(task: () => Promise<Result>): Promise<Result>;
  close(): Promise<void>;
};

/** Opens the app's database of that file name and makes it when there is none. Rejects when it can't be opened. */
export type OpenDatabase = (name: string) => Promise<Database>;

/** Has a database that turned out to be damaged deleted before it is opened again. */
export type RenewDatabase = (name: string) => Promise<void>;

/**
 * Closes and deletes every database that the app has ever opened. One that can't be deleted now, as while another tab
 * holds it, is deleted before it is opened again.
 */
export type DeleteDatabases = () => Promise<void>;
