import type { ESTree } from 'vite';
import { parseSync, Visitor } from 'vite';

export interface TextUse {
  text: string;
  line: number;
  /** For the two texts of a `tCount`. */
  plural?: { form: 'one' | 'other'; partner: string };
}

export interface Scan {
  uses: TextUse[];
  /** Calls whose key isn't written there: it has to come from a `textKey`. */
  indirect: { line: number; code: string }[];
  /** What would let a key go unnoticed. */
  problems: { line: number; what: string }[];
}

/** The one name under which each lookup may be held, by the hook or type that provides it. */
const LOOKUP_NAMES = new Map([
  ['useT', 't'],
  ['Translate', 't'],
  ['useTCatalog', 'tCatalog'],
  ['TranslateCatalog', 'tCatalog'],
]);
const KEY_ARGUMENT = new Map([
  ['t', 0],
  ['textKey', 0],
  ['translate', 1],
]);
const LOOKUPS = ['t', 'tCount', 'tCatalog', 'textKey', 'translate'];

function nameOf(node: ESTree.Node): string | undefined {
  if (node.type === 'MemberExpression') return nameOf(node.property);
  return node.type === 'Identifier' ? node.name : undefined;
}

/** Finds the texts that one source file looks up. */
export function scanSource(file: string, code: string): Scan {
  const scan: Scan = { uses: [], indirect: [], problems: [] };
  const lineOf = (node: ESTree.Node) => code.slice(0, node.start).split('\n').length;
  const complain = (node: ESTree.Node, what: string) => scan.problems.push({ line: lineOf(node), what });

  function textsOf(node: ESTree.Node | undefined): string[] {
    if (!node) return [];
    if (node.type === 'Literal' && typeof node.value === 'string') return [node.value];
    if (node.type === 'ParenthesizedExpression') return textsOf(node.expression);
    if (node.type === 'ConditionalExpression') return [node.consequent, node.alternate].flatMap(textsOf);
    if (node.type === 'LogicalExpression') return [node.left, node.right].flatMap(textsOf);
    if (node.type !== 'TemplateLiteral') {
      scan.indirect.push({ line: lineOf(node), code: code.slice(node.start, node.end) });
      return [];
    }
    if (!node.expressions.length) return node.quasis.map(({ value }) => value.cooked ?? value.raw);
    complain(node, 'a template with values is no key');
    return [];
  }

  function checkName(holder: ESTree.Node, provider: ESTree.Node) {
    const expected = LOOKUP_NAMES.get(nameOf(provider) ?? '');
    const name = nameOf(holder);
    if (expected && name && name !== expected)
      complain(holder, `the lookup "${name}" must be called "${expected}"`);
  }
  function checkType(holder: ESTree.Node, annotation: ESTree.TSTypeAnnotation | null | undefined) {
    const type = annotation?.typeAnnotation;
    if (type?.type === 'TSTypeReference') checkName(holder, type.typeName);
  }

  const { program, errors } = parseSync(file, code);
  for (const { message } of errors) scan.problems.push({ line: 1, what: message });
  new Visitor({
    CallExpression(call) {
      const name = nameOf(call.callee) ?? '';
      const line = lineOf(call);
      if (name === 'tCount') {
        const others = textsOf(call.arguments[2]);
        textsOf(call.arguments[1]).forEach((one, index) => {
          const other = others[index] ?? one;
          if (one === other) scan.uses.push({ text: one, line });
          else {
            scan.uses.push({ text: one, line, plural: { form: 'one', partner: other } });
            scan.uses.push({ text: other, line, plural: { form: 'other', partner: one } });
          }
        });
      }
      const position = KEY_ARGUMENT.get(name);
      // A canvas has a `translate` of its own.
      if (position === undefined || (name === 'translate' && call.callee.type !== 'Identifier')) return;
      for (const text of textsOf(call.arguments[position])) scan.uses.push({ text, line });
    },
    VariableDeclarator({ id, init }) {
      if (init?.type === 'CallExpression') checkName(id, init.callee);
    },
    Identifier: (node) => checkType(node, node.typeAnnotation),
    TSPropertySignature: (node) => checkType(node.key, node.typeAnnotation),
    ImportSpecifier({ imported, local }) {
      const name = nameOf(imported) ?? '';
      if (LOOKUPS.includes(name) && local.name !== name)
        complain(local, `the lookup "${name}" must keep its name`);
    },
  }).visit(program);
  return scan;
}
