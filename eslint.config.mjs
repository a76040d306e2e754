import { readdirSync } from 'node:fs';
import tseslint from 'typescript-eslint';
import reactHooks from 'eslint-plugin-react-hooks';

/** Who may import whom: a layer sees only those below it. */
const layers = ['app', 'shell', 'page', 'splash', 'components', 'hooks', 'queries', 'stores', 'models', 'protocols', 'services', 'i18n', 'platform', 'lib'];

/** What every tab of a site passes first; any feature may open with it. */
const sharedFeature = 'siteGate';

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

const layerRules = layers.map((layer) => restrictImports(`src/${layer}/**/*.{ts,tsx}`, ...(layer === layers[0] ? [] : [above(layer)])));

const featureRules = readdirSync(new URL('src/page', import.meta.url)).map((feature) =>
  restrictImports(`src/page/${feature}/**/*.{ts,tsx}`, above('page'), {
    regex: `^@/page/(?!(${feature}|${sharedFeature})/)`,
    message: 'A feature imports no other feature: what two share moves to the layers below.',
  }),
);

export default tseslint.config(
  { ignores: ['node_modules/', 'build/', 'dist/', '.expo/', 'bench/empty-app/', '*.config.js'] },
  ...tseslint.configs.recommended,
  {
    plugins: { 'react-hooks': reactHooks },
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
  ...featureRules,
);
