import { refusal } from './errors';

/**
 * Brackets in one text, and levels of one JSON value. Postgres reads patterns and JSON by recursion, and the stack of the
 * embedded one ends early.
 */
export const MAX_DEPTH = 500;

/** Reads one of the texts of a request from left to right, and says where it stops making sense. */
export class Scanner {
  private at = 0;
  private depth = 0;

  constructor(
    private readonly text: string,
    private readonly subject: string,
  ) {
    if (text.length > MAX_DEPTH && text.split(/[[({]/).length > MAX_DEPTH) this.fail('fewer brackets');
  }

  /** What `read` makes of the whole text. */
  static whole<T>(text: string, subject: string, read: (scanner: Scanner) => T): T {
    const scanner = new Scanner(text, subject);
    const result = read(scanner);
    if (scanner.at < text.length) scanner.fail('end of input');
    return result;
  }

  /** Steps over `token` if it comes next. */
  take(token: string): boolean {
    if (!this.text.startsWith(token, this.at)) return false;
    this.at += token.length;
    return true;
  }

  need(token: string) {
    if (!this.take(token)) this.fail(`"${token}"`);
  }

  /** What the pattern finds right here. It has to be sticky. */
  match(pattern: RegExp): RegExpExecArray | null {
    pattern.lastIndex = this.at;
    const found = pattern.exec(this.text);
    if (found) this.at = pattern.lastIndex;
    return found;
  }

  /** Items with commas between them. */
  list<T>(item: () => T): T[] {
    const items: T[] = [];
    do items.push(item());
    while (this.match(/, */y));
    return items;
  }

  /** Items in brackets, perhaps none. Each level of them adds a query or a condition around the others. */
  bracketed<T>(item: () => T): T[] {
    this.need('(');
    if (this.take(')')) return [];
    if (++this.depth > 40) this.fail('fewer levels');
    const items = this.list(item);
    this.depth--;
    this.need(')');
    return items;
  }

  /** The name of a column or a table: plain, or in double quotes. */
  name(): string {
    return this.quoted() ?? this.match(/[\p{L}\p{N}_$-]+/uy)?.[0] ?? this.fail('a name');
  }

  quoted(): string | null {
    const found = this.match(/"((?:[^"\\]|\\.)*)"/suy);
    return found ? (found[1] ?? '').replace(/\\(.)/gsu, '$1') : null;
  }

  fail(expected: string): never {
    const next = this.text.slice(this.at, this.at + 1);
    throw refusal(
      400,
      'PGRST100',
      `"failed to parse ${this.subject} (${this.text})" (line 1, column ${this.at + 1})`,
      `unexpected ${next ? JSON.stringify(next) : 'end of input'} expecting ${expected}`,
    );
  }
}
