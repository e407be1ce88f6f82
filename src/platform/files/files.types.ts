/** Adds bytes to a file piece by piece, so that a large one never stands in memory whole. */
type FileWriter = {
  /** A failure is thrown here or, when it shows only later, by `close`. */
  write(bytes: Uint8Array): void;
  close(): Promise<void>;
};

/** The app's files, by addresses that begin with "file://". Folders end in "/" and are made on the way. */
export type Files = {
  readonly documents: string;
  /** What lies here may vanish when the phone needs room. */
  readonly cache: string;

  readText(file: string): Promise<string>;
  readBytes(file: string): Promise<Uint8Array>;
  /** At most `length` bytes from the position on, fewer at the end of the file. */
  readPart(file: string, from: number, length: number): Promise<Uint8Array>;
  /** Replaces the file when there is one; so do `openWriter`, `copy` and `move`. */
  write(file: string, content: string | Uint8Array): Promise<void>;
  openWriter(file: string): Promise<FileWriter>;
  copy(file: string, to: string): Promise<void>;
  move(file: string, to: string): Promise<void>;
  /** Removes a file, or a folder with everything in it. Nothing there is no error. */
  remove(path: string): Promise<void>;

  /** Bytes, or null when there is no such file. */
  size(file: string): Promise<number | null>;
  /** The addresses of what lies directly in a folder, none when the folder is missing. */
  list(folder: string): Promise<string[]>;
  /** Bytes left on the phone's storage. */
  freeSpace(): Promise<number>;

  /** Shows the file in another app. False when no app takes the type. */
  openElsewhere(file: string, type: string): Promise<boolean>;
  /** Copies the file under that name into a folder that the user picks. False when they pick none. */
  saveToFolder(file: string, name: string, type: string): Promise<boolean>;
};
