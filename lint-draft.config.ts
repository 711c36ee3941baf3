import { defineConfig } from 'oxlint';

/** The floors of `pages/`, top first. A file imports from the floors below its own; neighbours don't know each other. */
const FLOORS = [
  ['app'],
  ['experts'],
  ['conversation', 'workspace-panel', 'slides', 'account'],
  ['content'],
  ['tools'],
  ['browser'],
  ['session'],
  ['ui'],
  ['icons'],
  ['core'],
  ['base'],
];

/** Folders at the root, or floors of `pages/`, however an import spells the way to them. */
const folders = (names: readonly string[]) => `^(#|#pages/|(\\.\\./)+|\\.\\./(\\.\\./)*pages/)(${names.join('|')})/`;
const packages = (names: readonly string[]) => `^(${names.join('|')})(:|/|$)`;

interface Ban {
  readonly regex: string;
  readonly message: string;
  readonly allowTypeImports?: boolean;
}
const forbid = (folder: string, ...patterns: Ban[]) => ({
  files: [`${folder}/**`],
  rules: { 'no-restricted-imports': ['error', { patterns }] as const },
});

const ONLY_BRIDGE = 'Pages reach the shell through the bridge only.';

const floors = FLOORS.flatMap((floor, level) =>
  floor.map((name) => {
    const above = [...FLOORS.slice(0, level).flat(), ...floor.filter((neighbour) => neighbour !== name)];
    return forbid(
      `pages/${name}`,
      { regex: folders(['main', 'service', 'testing']), message: ONLY_BRIDGE },
      { regex: packages(['electron', 'node']), message: ONLY_BRIDGE },
      ...(above.length
        ? [
            {
              regex: folders(above),
              message: 'Imports look down only; app/ hands a lower floor what it needs.',
              allowTypeImports: true,
            },
          ]
        : []),
    );
  }),
);

export default defineConfig({
  plugins: ['typescript', 'react', 'jsx-a11y', 'import', 'unicorn', 'oxc'],
  categories: { correctness: 'error' },
  rules: {
    'import/no-cycle': 'error',
    'import/default': 'off',
    'react/exhaustive-deps': 'error',
    'react/incompatible-library': 'off',
    'react/set-state-in-effect': 'off',
    'react/react-in-jsx-scope': 'off',
    'typescript/no-floating-promises': 'error',
    'typescript/no-misused-promises': ['error', { checksVoidReturn: { attributes: false } }],
    'typescript/switch-exhaustiveness-check': 'error',
    'typescript/method-signature-style': 'error',
  },
  ignorePatterns: ['out', 'dist', '.cache', '.data', 'assets/inject'],
  overrides: [
    forbid(
      'contract',
      { regex: folders(['main', 'pages', 'service', 'testing']), message: 'Both sides stand on the contract.' },
      { regex: packages(['electron', 'node']), message: 'The contract is for pages too: no Electron, no Node.' },
    ),
    forbid('main', {
      regex: folders(['pages', 'service', 'testing', 'runtime']),
      message: 'The shell knows the pages through the contract only, and nothing of the service and the runtime.',
    }),
    forbid('service', {
      regex: folders(['main', 'pages']),
      message: 'The development service plays the cloud: it shares the contract with the client, never its code.',
    }),
    ...floors,
    { files: ['**/*.test.ts', '**/*.test.tsx', '**/*.demo.tsx'], rules: { 'no-restricted-imports': 'off' } },
    { files: ['testing/**'], rules: { 'no-empty-pattern': 'off' } },
  ],
});
