const EXTENSIONS: Readonly<Record<string, string>> = {
  javascript: 'js jsx mjs cjs',
  typescript: 'ts tsx mts cts',
  python: 'py',
  java: 'java',
  c: 'c h',
  cpp: 'cpp cxx cc hpp',
  csharp: 'cs',
  php: 'php',
  ruby: 'rb',
  go: 'go',
  rust: 'rs',
  shell: 'sh bash zsh fish',
  powershell: 'ps1',
  html: 'html htm',
  xml: 'xml',
  css: 'css',
  scss: 'scss',
  sass: 'sass',
  less: 'less',
  json: 'json jsonc',
  yaml: 'yaml yml',
  toml: 'toml',
  ini: 'ini cfg conf',
  markdown: 'md markdown',
  sql: 'sql',
  dockerfile: 'dockerfile',
  r: 'r',
  scala: 'scala',
  kotlin: 'kt',
  swift: 'swift',
  dart: 'dart',
  lua: 'lua',
  perl: 'perl pl pm',
  vim: 'vim',
  hcl: 'tf tfvars hcl',
  proto: 'proto',
  graphql: 'graphql gql',
};
const LANGUAGE_OF = new Map(
  Object.entries(EXTENSIONS).flatMap(([language, extensions]) =>
    extensions.split(' ').map((extension): [string, string] => [extension, language]),
  ),
);

/** What follows the last dot decides; a name without one is looked up whole. */
export const editorLanguageByExtension = (name: string): string =>
  LANGUAGE_OF.get(name.slice(name.lastIndexOf('.') + 1).toLowerCase()) ?? 'plaintext';
