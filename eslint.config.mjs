import tseslint from 'typescript-eslint';
import reactHooks from 'eslint-plugin-react-hooks';

/** Who may import whom: a layer sees only those below it. */
const layers = ['app', 'shell', 'page', 'splash', 'components', 'stores', 'models', 'services', 'i18n', 'platform', 'lib'];

const layerRules = layers.map((layer, index) => ({
  files: [`src/${layer}/**/*.{ts,tsx}`],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        paths: [{ name: 'tamagui', message: 'The whole kit is large: take its core, and the parts in src/components.' }],
        patterns: [
          ...(index > 0
            ? [
                {
                  group: layers.slice(0, index).flatMap((above) => [`@/${above}`, `@/${above}/**`]),
                  message: `src/${layer} may import only the layers below it.`,
                },
              ]
            : []),
          { group: ['**/demo/**'], message: 'The app never depends on the stand-in service.' },
        ],
      },
    ],
  },
}));

export default tseslint.config(
  { ignores: ['node_modules/', 'build/', 'dist/', '.expo/', 'bench/empty-app/', '*.config.js'] },
  ...tseslint.configs.recommended,
  {
    plugins: { 'react-hooks': reactHooks },
    rules: {
      'react-hooks/rules-of-hooks': 'error',
      'react-hooks/exhaustive-deps': 'error',
      '@typescript-eslint/no-require-imports': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
    },
  },
  ...layerRules,
);
