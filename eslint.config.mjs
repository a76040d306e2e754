import { readdirSync } from 'node:fs';
import tseslint from 'typescript-eslint';
import reactHooks from 'eslint-plugin-react-hooks';

/** Who may import whom: a layer sees only those below it. */
const layers = ['app', 'shell', 'page', 'splash', 'components', 'hooks', 'queries', 'stores', 'models', 'protocols', 'services', 'i18n', 'platform', 'lib'];

/** What every tab of a site passes first; any feature may open with it. */
const sharedFeature = 'siteGate';

/** What the service knows and is told has one home: these layers ask its hooks and commands, and see neither calls nor envelopes. */
const askers = ['shell', 'page', 'components', 'hooks', 'models'];

const message = 'Ask a hook or a command in src/queries: it makes the call, judges the answer and knows how long it holds.';
const callRules = [
  { regex: '^@/services/api(/|$)', allowTypeImports: true, message },
  { regex: '^@/services/answers$', importNamePattern: '^(require|isRefused)', message },
  { regex: '^@/services/request$', importNamePattern: '^(ApiEnvelope|request|requestJson|postForm)$', message },
  { regex: '^@/queries/', importNamePattern: '^(useLiveQuery|usePagedQuery|command|putAnswers?|outdateAnswer|askAnew|editLists)$', message },
  { regex: '^@/stores/queryClient$', message },
];
const callsIn = (folder) => (askers.includes(folder.split('/')[0]) ? callRules : []);

function restrictImports(files, ...patterns) {
  return {
    files: [files],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          paths: [{ name: 'tamagui', message: 'The whole kit is large: take its core, and the parts in src/components.' }],
          patterns: [{ group: ['**/demo/**'], message: 'The app never depends on the stand-in service.' }, ...patterns],
        },
      ],
    },
  };
}

const above = (layer) => ({
  regex: `^@/(${layers.slice(0, layers.indexOf(layer)).join('|')})(/|$)`,
  message: `src/${layer} may import only the layers below it.`,
});

const foldersOf = (layer) =>
  readdirSync(new URL(`src/${layer}`, import.meta.url), { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map(({ name }) => name);

const layerRules = layers.map((layer) => restrictImports(`src/${layer}/**/*.{ts,tsx}`, ...(layer === layers[0] ? [] : [above(layer), ...callsIn(layer)])));

const folderRules = ['components', 'models'].flatMap((layer) =>
  foldersOf(layer).map((name) => restrictImports(`src/${layer}/${name}/**/*.{ts,tsx}`, above(layer), ...callsIn(`${layer}/${name}`))),
);

const featureRules = foldersOf('page').map((feature) =>
  restrictImports(
    `src/page/${feature}/**/*.{ts,tsx}`,
    above('page'),
    {
      regex: `^@/page/(?!(${feature}|${sharedFeature})/)`,
      message: 'A feature imports no other feature: what two share moves to the layers below.',
    },
    ...callsIn(`page/${feature}`),
  ),
);

export default tseslint.config(
  { ignores: ['node_modules/', 'build/', 'dist/', '.expo/', 'bench/empty-app/', '*.config.js'] },
  ...tseslint.configs.recommended,
  {
    plugins: { 'react-hooks': reactHooks },
    // React's compiler stays off while `react-hooks/purity` finds something: those parts read the clock as they draw, and would go on showing old readings.
    rules: {
      'react-hooks/rules-of-hooks': 'error',
      'no-restricted-syntax': [
        'error',
        {
          selector: 'JSXOpeningElement:has(JSXAttribute[name.name="role"] > Literal[value="heading"]):not(:has(JSXAttribute[name.name="aria-level"]))',
          message: 'Screen readers need the level of a heading: aria-level={1} for the page, 2 for its sections.',
        },
      ],
      'react-hooks/exhaustive-deps': 'error',
      '@typescript-eslint/no-require-imports': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
    },
  },
  ...layerRules,
  ...folderRules,
  ...featureRules,
  {
    files: ['src/**/*.{ts,tsx}'],
    ignores: ['**/uncalled/**', '**/*.test.{ts,tsx}', 'src/services/api/sampled.ts'],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        { patterns: [{ regex: '(^|/)uncalled(/|$)', message: 'No screen uses what is there, and its name may mislead: what is needed moves out first.' }] },
      ],
    },
  },
);
