import { refusal } from './errors';

/**
 * Brackets in one text, and levels of one JSON value. Postgres reads conditions, patterns and JSON by recursion, and its
 * stack ends somewhere.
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

  rest(): string {
    const rest = this.text.slice(this.at);
    this.at = this.text.length;
    return rest;
  }

  get done() {
    return this.at === this.text.length;
  }

  needEnd() {
    if (!this.done) this.fail('end of input');
  }

  /** Items with commas between them. */
  list<T>(item: () => T): T[] {
    const items = [item()];
    while (this.take(',')) items.push(item());
    return items;
  }

  /** Goes one level down; each adds a query or a condition around the others. */
  inside<T>(read: () => T): T {
    if (++this.depth > 40) this.fail('fewer levels');
    const result = read();
    this.depth--;
    return result;
  }

  /** The name of a column, a table or a key: plain, or in double quotes. */
  name(): string {
    const quoted = this.quoted();
    if (quoted !== null) return quoted;
    const plain = this.match(/[\p{L}\p{N}_ $]+(?:-(?!>)[\p{L}\p{N}_ $]+)*/uy)?.[0].trim();
    return plain || this.fail('a name');
  }

  quoted(): string | null {
    const found = this.match(/"((?:[^"\\]|\\.)*)"/suy);
    return found ? (found[1] ?? '').replace(/\\(.)/gsu, '$1') : null;
  }

  fail(expected: string): never {
    const next = this.done ? 'end of input' : JSON.stringify(String.fromCodePoint(this.text.codePointAt(this.at) ?? 0));
    throw refusal(
      400,
      'PGRST100',
      `"failed to parse ${this.subject} (${this.text})" (line 1, column ${this.at + 1})`,
      `unexpected ${next} expecting ${expected}`,
    );
  }
}
