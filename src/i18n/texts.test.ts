/*
 * Checks the text tables against each other and against the code that reads them. The first half
 * compares every language with English, key by key. The second parses the sources with the
 * TypeScript compiler: checkFile walks a file, finds the calls that translate, turns their first
 * argument into key patterns and looks these up in the English tables. The program and its type
 * checker are built once at the end of the module and shared by the functions above, which run
 * only within the tests.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';
import ts from 'typescript';
import { describe, expect, it } from 'vitest';
import { languageCodes, type Language } from './languages';

const source = fileURLToPath(new URL('..', import.meta.url));
/**
 * These are file names as well: each language has one JSON file per namespace.
 */
const namespaces = ['common', 'smartHome', 'privacy-policy', 'user-protocol', 'ys7ErrorCodes'] as const;
type Namespace = (typeof namespaces)[number];
type Texts = Map<string, string>;

/**
 * Flattens the nested JSON into dotted paths: a text "x" at b within a is stored as "a.b". Arrays
 * go the same way, with the index as the name.
 */
function readTable(language: Language, namespace: Namespace): Texts {
  const texts: Texts = new Map();
  const collect = (value: unknown, path: string) => {
    if (typeof value === 'string') texts.set(path, value);
    else for (const [name, child] of Object.entries(value as object)) collect(child, path ? `${path}.${name}` : name);
  };
  collect(JSON.parse(readFileSync(join(source, 'i18n/locales', language, `${namespace}.json`), 'utf8')), '');
  return texts;
}

const english = Object.fromEntries(namespaces.map((namespace) => [namespace, readTable('en', namespace)])) as Record<Namespace, Texts>;
const others = languageCodes.filter((code) => code !== 'en');
/**
 * A name that occurs twice is listed twice, so the comparison of two languages also counts
 * repeats.
 */
const placeholders = (text: string) => [...text.matchAll(/{{(\w+)}}/g)].map((match) => match[1] ?? '');

describe.each(namespaces)('the tables of %s', (namespace) => {
  it.each(others)('hold the same keys and placeholders in "%s" as in English', (language) => {
    const texts = readTable(language, namespace);
    // A plural form may be absent from a translation, since a language can do with fewer forms
    // than English.
    const keys = [...english[namespace].keys()].filter((key) => !/_(one|other)$/.test(key));
    expect(keys.filter((key) => !texts.has(key))).toEqual([]);
    // The other direction has no exception: a key that English lacks, plural or not, is a
    // leftover.
    expect([...texts.keys()].filter((key) => !english[namespace].has(key))).toEqual([]);
    for (const [key, text] of english[namespace]) {
      // A missing plural form is compared through the key without its ending: "x_one" falls back
      // to "x". Where that is missing too, the empty text passes only if the English one has no
      // placeholder.
      const translation = texts.get(key) ?? texts.get(key.replace(/_(one|other)$/, ''));
      // Sorted, as word order differs between languages.
      expect(placeholders(translation ?? '').sort(), key).toEqual(placeholders(text).sort());
    }
  });

  it('hold no Chinese in English', () => {
    // Only the texts are tested, not the keys, since smart-home keys are Chinese sentences in the
    // English table too.
    expect([...english[namespace]].filter(([, text]) => /[\u4e00-\u9fff]/.test(text))).toEqual([]);
  });
});

/** A key as the code writes it: whole, or with parts that are only known while the app runs. */
type KeyPattern = { text: string; pattern: RegExp };

/**
 * Without this the dot in a key would match any character, and a misspelt key could pass.
 */
const escapePattern = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

/** All that an expression can be by its type, such as each name of a union; null where any text fits. */
function readMembers(node: ts.Expression): string[] | null {
  const type = types.getTypeAtLocation(node);
  // An optional value counts by its other members: 'a' | 'b' | undefined gives a and b. A single
  // member that is no string literal makes the whole unknown.
  const members = (type.isUnion() ? type.types : [type]).filter(({ flags }) => !(flags & ts.TypeFlags.Undefined));
  return members.length > 0 && members.every((member) => member.isStringLiteral()) ? members.map((member) => (member as ts.StringLiteralType).value) : null;
}

/**
 * Collects every key that an expression may yield: both branches of a condition, both sides of an
 * operator such as ??, and each way to fill a template. An empty result means that nothing can be
 * told, and the call goes unchecked.
 */
function readKeys(node: ts.Expression): KeyPattern[] {
  const known = (text: string) => [{ text, pattern: new RegExp(`^${escapePattern(text)}$`) }];
  if (ts.isStringLiteral(node) || ts.isNoSubstitutionTemplateLiteral(node)) return known(node.text);
  if (ts.isTemplateExpression(node)) {
    // Each key grows in two forms side by side: the text for messages and the source of its
    // pattern. With x of type 'p' | 'q', the template a.${x}.b becomes a.p.b and a.q.b; with x a
    // plain string it becomes one pattern that takes anything between "a." and ".b".
    let keys = [{ text: node.head.text, source: escapePattern(node.head.text) }];
    for (const { expression, literal } of node.templateSpans) {
      const members = readMembers(expression)?.map((text) => ({ text, source: escapePattern(text) })) ?? [{ text: '${…}', source: '.+' }];
      keys = keys.flatMap((key) =>
        members.map((member) => ({ text: key.text + member.text + literal.text, source: key.source + member.source + escapePattern(literal.text) })),
      );
    }
    // A template that is nothing but one unknown part would match every key and prove nothing, so
    // it is dropped.
    return keys.filter((key) => key.source !== '.+').map((key) => ({ text: key.text, pattern: new RegExp(`^${key.source}$`) }));
  }
  if (ts.isConditionalExpression(node)) return [...readKeys(node.whenTrue), ...readKeys(node.whenFalse)];
  // A sum is left to the type below. That is usually plain string, which gives no key.
  if (ts.isBinaryExpression(node) && node.operatorToken.kind !== ts.SyntaxKind.PlusToken) return [...readKeys(node.left), ...readKeys(node.right)];
  if (ts.isParenthesizedExpression(node) || ts.isSatisfiesExpression(node)) return readKeys(node.expression);
  return readMembers(node)?.flatMap(known) ?? [];
}

/**
 * No argument means the default namespace, and of a list only the first counts. Null stands for a
 * namespace that can't be read here.
 */
function readNamespaces(argument: ts.Expression | undefined): Namespace[] | null {
  if (!argument) return ['common'];
  const first = ts.isArrayLiteralExpression(argument) ? argument.elements[0] : argument;
  return first && ts.isStringLiteral(first) && namespaces.includes(first.text as Namespace) ? [first.text as Namespace] : null;
}

const calls = (node: ts.Node | undefined, name: string): node is ts.CallExpression =>
  !!node && ts.isCallExpression(node) && ts.isIdentifier(node.expression) && node.expression.text === name;

/** The namespaces that `const { t } = useTranslation(...)` binds a translate function to; null where it isn't one. */
function findBinding(name: string, from: ts.Node): Namespace[] | null | undefined {
  // Searches from the call outwards, so the nearest declaration wins. A function on the way with a
  // parameter of that name hides whatever lies further out; the word match finds it within a
  // destructured parameter too.
  for (let scope: ts.Node | undefined = from.parent; scope; scope = scope.parent) {
    if (ts.isFunctionLike(scope) && scope.parameters.some((parameter) => parameter.name.getText().match(new RegExp(`\\b${name}\\b`)))) return undefined;
    if (!ts.isBlock(scope) && !ts.isSourceFile(scope)) continue;
    for (const statement of scope.statements) {
      if (!ts.isVariableStatement(statement)) continue;
      for (const { name: bound, initializer } of statement.declarationList.declarations) {
        if (!ts.isObjectBindingPattern(bound) || !calls(initializer, 'useTranslation')) continue;
        // Compares the local name, so a renamed function, as in { t: say }, is found under "say".
        if (bound.elements.some((element) => element.name.getText() === name)) return readNamespaces(initializer.arguments[0]);
      }
    }
  }
  // Undefined means that no useTranslation binds the name; null, from readNamespaces, means that
  // one does, with a namespace that can't be read.
  return undefined;
}

/** A file's own short form, such as `const say = (key: string) => t(`group.${key}`)`: the whole keys that a call of it reads, and the call within. */
function readShortForm({ expression: callee, arguments: [argument] }: ts.CallExpression): { keys: KeyPattern[]; call: ts.CallExpression } | null {
  if (!ts.isIdentifier(callee) || !argument) return null;
  for (let scope: ts.Node | undefined = callee.parent; scope; scope = scope.parent) {
    if (!ts.isBlock(scope) && !ts.isSourceFile(scope)) continue;
    const declared = scope.statements.flatMap((one) => (ts.isVariableStatement(one) ? [...one.declarationList.declarations] : []));
    const form = declared.find(({ name }) => name.getText() === callee.text)?.initializer;
    // A declaration of another shape is passed over, and the search goes on further out.
    if (!form || !ts.isArrowFunction(form) || !calls(form.body as ts.Node, 't')) continue;
    const key = (form.body as ts.CallExpression).arguments[0];
    if (!key || !ts.isTemplateExpression(key) || key.templateSpans.length !== 1) continue;
    const [{ expression, literal }] = key.templateSpans as unknown as [ts.TemplateSpan];
    // The gap in the template has to be the first parameter itself; were it anything else, the
    // call's argument would not complete the key.
    if (expression.getText() !== form.parameters[0]?.name.getText()) continue;
    const [start, end] = [key.head.text, literal.text];
    // Takes the ^ and $ off the argument's pattern before the outer parts go around it: "group."
    // and ^title$ become ^group\.title$.
    const whole = ({ text, pattern }: KeyPattern) => ({
      text: start + text + end,
      pattern: new RegExp(`^${escapePattern(start)}${pattern.source.slice(1, -1)}${escapePattern(end)}$`),
    });
    return { keys: readKeys(argument).map(whole), call: form.body as ts.CallExpression };
  }
  return null;
}

/**
 * Options that steer the lookup itself; they may be given without the text showing them.
 */
const lookupOptions = new Set(['ns', 'defaultValue', 'count', 'lng', 'context', 'returnObjects', 'replace']);

/** What is wrong with the texts that one source file reads. */
function checkFile(path: string): string[] {
  const file = program.getSourceFile(path)!;
  const faults: string[] = [];
  // Keys already looked up at a call. The walk reaches their string literals afterwards, and
  // without this a missing key would be reported a second time.
  const checked = new Set<string>();
  const check = (node: ts.Node, keys: KeyPattern[], tables: readonly Namespace[], options?: ts.Expression) => {
    const values = options && ts.isObjectLiteralExpression(options) ? options.properties : undefined;
    // Null when the options are no object literal or hold a spread: which values they give is then
    // unknown.
    const names = values?.every((value) => value.name) ? values.map((value) => value.name?.getText().replace(/['"]/g, '') ?? '') : null;
    for (const { text: key, pattern } of keys) {
      checked.add(key);
      // A pattern with an unknown part can match many texts, in more than one table; one match is
      // enough for the key to count as present.
      const texts = tables.flatMap((table) => [...english[table]].filter(([name]) => pattern.test(name)).map(([, text]) => text));
      const place = `${relative(source, path)}:${file.getLineAndCharacterOfPosition(node.getStart()).line + 1}`;
      if (!texts.length) faults.push(`${place} "${key}" has no text in ${tables.join(' or ')}`);
      else if (names || !options) {
        // A call without options lands here too and gives the empty set, so a text that needs a
        // value is still reported.
        const given = new Set(names);
        const used = new Set(texts.flatMap(placeholders));
        // With several texts, a missing value is a fault only if all of them show it, and a
        // needless one only if none does. If one text shows a and b and another only a, leaving
        // out b passes, leaving out a doesn't.
        const everyUsed = [...used].filter((name) => texts.every((text) => placeholders(text).includes(name)));
        for (const name of everyUsed) if (!given.has(name)) faults.push(`${place} "${key}" shows {{${name}}}, which the call doesn't give`);
        for (const name of given) if (!lookupOptions.has(name) && !used.has(name)) faults.push(`${place} "${key}" shows no {{${name}}}`);
      }
    }
  };
  const visit = (node: ts.Node) => {
    if (ts.isCallExpression(node) && node.arguments[0]) {
      const callee = node.expression;
      // Calls on the instance itself, such as i18n.t(...), read the default namespace unless they
      // name another.
      const isInstance = ts.isPropertyAccessExpression(callee) && callee.name.text === 't' && /^i18n(ext)?$/.test(callee.expression.getText());
      const binding = ts.isIdentifier(callee) ? findBinding(callee.text, node) : undefined;
      if (isInstance || binding !== undefined || (ts.isIdentifier(callee) && callee.text === 't')) {
        const options = node.arguments[1];
        const chosen =
          options && ts.isObjectLiteralExpression(options)
            ? options.properties.find((value): value is ts.PropertyAssignment => ts.isPropertyAssignment(value) && value.name.getText() === 'ns')
            : undefined;
        // A translate function that was handed over may be bound to either of the big tables.
        const tables = chosen
          ? readNamespaces(chosen.initializer)
          : isInstance
            ? (['common'] as const)
            : binding === undefined
              ? (['common', 'smartHome'] as const)
              : binding;
        // Null tables mean an unreadable namespace: better no check than one against the wrong
        // table.
        if (tables) check(node, readKeys(node.arguments[0]), tables, options);
      } else {
        const form = readShortForm(node);
        // The namespace is sought from the call within the short form, since t is bound where that
        // form is declared. If it can't be told, both big tables are tried.
        const tables = form && (findBinding('t', form.call) ?? (['common', 'smartHome'] as const));
        if (tables) check(node, form.keys, tables, node.arguments[1]);
      }
    }
    // The key of a component such as Trans, as plain text or in braces; it is looked up in the
    // common table only.
    if (ts.isJsxAttribute(node) && node.name.getText() === 'i18nKey' && node.initializer) {
      const key = ts.isJsxExpression(node.initializer) ? node.initializer.expression : node.initializer;
      if (key)
        for (const { text, pattern } of readKeys(key))
          if (![...english.common.keys()].some((name) => pattern.test(name))) faults.push(`${relative(source, path)} "${text}" has no text`);
    }
    // Keys that wait in a table or a constant: a dotted path below one of the groups of texts.
    if (ts.isStringLiteral(node) && /^[\w-]+(\.[\w-]+)+$/.test(node.text) && !checked.has(node.text) && looksLikeKey(node.text) && !hasText(node.text)) {
      faults.push(
        `${relative(source, path)}:${file.getLineAndCharacterOfPosition(node.getStart()).line + 1} "${node.text}" looks like the key of a text, and there is none`,
      );
    }
    // Children come after their parent, which the set of checked keys relies on.
    ts.forEachChild(node, visit);
  };
  visit(file);
  return [...new Set(faults)];
}

/**
 * The direct parents of all common keys: "a.b.c" adds "a.b". Keys at the top level have no group
 * and drop out.
 */
const groups = new Set([...english.common.keys()].map((key) => key.split('.').slice(0, -1).join('.')).filter(Boolean));
// The messages that the ecology page and the app exchange are named like texts.
const looksLikeKey = (text: string) => groups.has(text.split('.').slice(0, -1).join('.')) && !/^ecology\.|\.(png|webp|jpe?g|svg|json)$/.test(text);
/**
 * The name of a whole group is accepted as well, as code may hold it as the start of longer keys.
 */
const hasText = (key: string) => english.common.has(key) || groups.has(key) || english.smartHome.has(key);

const config = ts.getParsedCommandLineOfConfigFile(join(source, '../tsconfig.json'), {}, { ...ts.sys, onUnRecoverableConfigFileDiagnostic: () => {} })!;
const program = ts.createProgram(config.fileNames, { ...config.options, incremental: false });
const types = program.getTypeChecker();

describe('the texts that the code reads', () => {
  // The names are relative to the source folder, which is why the i18n folder can be told by how
  // they begin.
  const files = readdirSync(source, { recursive: true, encoding: 'utf8' })
    .filter((name) => /\.tsx?$/.test(name) && !/\.test\.tsx?$/.test(name) && !name.startsWith('i18n'))
    .map((name) => join(source, name));

  it('are all in the tables, with the values they show', () => {
    // Compared with an empty list so that a failure prints every fault of every file at once.
    expect(files.flatMap(checkFile)).toEqual([]);
  });
});
