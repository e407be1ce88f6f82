import { relative } from 'node:path';
import type { Queryable } from './database';
import { isSqlError } from './database';

export type Statement = { text: string; line: number };

// What can hold a semicolon that ends no statement: comments, quotes, and the bodies that begin atomic.
const PARTS =
  /--|\/\*|(?<!\w)e'(?:[^'\\]|\\[^]|'')*'|'[^']*'|"[^"]*"|(?<![\w$])\$([a-z_]\w*)?\$[^]*?\$\1\$|\bbegin\s+atomic\b|\bcase\b|\bend\b|[();]/gi;

/** The statements of a script, each with the line that it begins on. Comments between them are left out. */
export function splitScript(sql: string): Statement[] {
  const statements: Statement[] = [];
  let line = 1;
  let counted = 0;
  let begin = afterBlank(sql, 0);
  const take = (end: number) => {
    const text = sql.slice(begin, end).trimEnd();
    line += sql.slice(counted, begin).split('\n').length - 1;
    counted = begin;
    if (text) statements.push({ text, line });
  };
  const parts = new RegExp(PARTS);
  parts.lastIndex = begin;
  let depth = 0;
  for (let part = parts.exec(sql); part; part = parts.exec(sql)) {
    const word = part[0].toLowerCase();
    if (word === '--' || word === '/*') parts.lastIndex = Math.max(parts.lastIndex, afterBlank(sql, part.index));
    else if (word === '(' || word === 'case' || word.startsWith('begin')) depth++;
    else if (word === ')' || word === 'end') depth = Math.max(0, depth - 1);
    else if (word === ';' && depth === 0) {
      take(part.index);
      begin = parts.lastIndex = afterBlank(sql, part.index + 1);
    }
  }
  take(sql.length);
  return statements;
}

/** The place after white space and comments. Those in `/*` can hold others; one that never ends is Postgres's to refuse. */
function afterBlank(sql: string, from: number): number {
  const blank = /\s+|--.*|\/\*/y;
  blank.lastIndex = from;
  let at = from;
  for (let found = blank.exec(sql); found; found = blank.exec(sql)) {
    if (found[0] === '/*') {
      const marks = /\/\*|\*\//g;
      marks.lastIndex = blank.lastIndex;
      for (let open = 1; open > 0;) {
        const mark = marks.exec(sql);
        if (!mark) return at;
        open += mark[0] === '/*' ? 1 : -1;
      }
      blank.lastIndex = marks.lastIndex;
    }
    at = blank.lastIndex;
  }
  return at;
}

/** Runs one statement of a script. A refusal names the file and the line. */
export async function runStatement(tx: Queryable, file: string, { text, line }: Statement): Promise<void> {
  try {
    await tx.exec(text);
  } catch (error) {
    if (!isSqlError(error)) throw error;
    const { position = 1, message, detail, hint, where } = error;
    // In the body of a `do` Postgres counts the lines from the opening quote.
    const inBody = /inline_code_block line (\d+)/.exec(where ?? '')?.[1];
    const before = [...text].slice(0, inBody ? text.indexOf('$') : Number(position) - 1);
    const lines = before.filter((sign) => sign === '\n').length + Number(inBody ?? 1) - 1;
    const reason = [message, detail, hint, where].filter(Boolean).join('\n').replaceAll('\n', '\n  ');
    throw faultAt(file, line + lines, reason, error);
  }
}

export function faultAt(file: string, line: number, reason: string, cause?: unknown): Error {
  return new Error(`${relative(process.cwd(), file)}:${line}: ${reason}`, { cause });
}
