import { readdirSync } from 'node:fs';
import { basename, dirname, relative, resolve } from 'node:path';

/** Calls `check` with each import of a file of `src`, and with the paths of both in `src`. */
function imports(context, check) {
  const source = resolve(context.cwd, 'src');
  const from = relative(source, context.filename);
  const visit = ({ source: name }) => {
    const written = String(name?.value ?? '');
    if (!/^(@|\.\.?)(\/|$)/.test(written)) return;
    const path = written.startsWith('@') ? `.${written.slice(1)}` : `./${dirname(from)}/${written}`;
    const to = relative(source, resolve(source, path));
    if (!to.startsWith('..')) check(name, from, to);
  };
  return {
    ImportDeclaration: visit,
    ExportNamedDeclaration: visit,
    ExportAllDeclaration: visit,
    ImportExpression: visit,
  };
}

const isIn = (path) => (folder) => path.startsWith(`${folder}/`) || path.startsWith(`${folder}.`);

/**
 * Holds the folders of `src` in layers, each of which imports only what stands below it. The configuration lists them
 * from the bottom up; those of one layer in a list of their own. "." are the files that lie in `src` itself, "*" is every
 * folder that isn't named.
 */
const onlyDown = {
  meta: { schema: [{ type: 'array', items: { anyOf: [{ type: 'string' }, { type: 'array' }] } }] },
  create(context) {
    const layers = context.options[0].map((layer) => [layer].flat());
    const folders = layers.flat();
    const heightOf = (path) => {
      const [named] = folders.filter(isIn(path)).toSorted((a, b) => b.length - a.length);
      const folder = named ?? (path.includes('/') ? '*' : '.');
      return layers.findIndex((layer) => layer.includes(folder));
    };
    return imports(context, (node, from, to) => {
      if (heightOf(from) >= heightOf(to)) return;
      context.report({ node, message: `${to} stands above ${from}, which can't import it.` });
    });
  },
};

/** Refuses import points that pass on more than the importing file may load. */
const byName = {
  meta: { schema: [{ type: 'array', items: { type: 'string' } }] },
  create(context) {
    const points = new Set(context.options[0]);
    return imports(context, (node, _from, to) => {
      if (!points.has(to.replace(/\/index(\.ts)?$/, ''))) return;
      context.report({ node, message: `${to} loads more than this file needs. Name the module itself.` });
    });
  },
};

const stem = (file) => file.replace(/\.[^.]*$/, '');

const listed = new Map();
function namesIn(folder) {
  const names = listed.get(folder) ?? readdirSync(folder).map(stem);
  listed.set(folder, names);
  return names;
}

/** Refuses two names that differ in case alone: on many disks, an import without an ending finds the wrong one. */
const oneCase = {
  create(context) {
    const own = stem(basename(context.filename));
    const isTwin = (name) => name !== own && name.toLowerCase() === own.toLowerCase();
    return {
      Program(node) {
        const twin = namesIn(dirname(context.filename)).find(isTwin);
        if (twin) context.report({ node, message: `${twin} beside it differs in case alone.` });
      },
    };
  },
};

/** Refuses to wait for the backend without looking at its answer: a refusal would pass for a yes. */
const answered = {
  create(context) {
    return {
      'ExpressionStatement > AwaitExpression'({ argument }) {
        const said = context.sourceCode.getText(argument);
        if (/^supabase\s*\.(from|rpc|storage|functions)\b/.test(said))
          context.report({ node: argument, message: 'A refusal would pass for a yes. Put it into `ask`.' });
      },
    };
  },
};

const rules = { answered, 'only-down': onlyDown, 'by-name': byName, 'one-case': oneCase };
export default { meta: { name: 'layers' }, rules };
