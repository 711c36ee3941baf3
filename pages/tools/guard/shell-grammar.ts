import type { Node, Parser } from 'web-tree-sitter';

export type ShellNode = Node;
type ReadBytes = (address: URL) => Promise<Uint8Array>;

let parser: Promise<Parser> | undefined;

async function fetchBytes(address: URL): Promise<Uint8Array> {
  const response = await fetch(address);
  if (!response.ok) throw new Error(`${address.pathname} is missing`);
  return new Uint8Array(await response.arrayBuffer());
}

async function startParser(readBytes: ReadBytes): Promise<Parser> {
  const [{ Language, Parser }, engine, grammar] = await Promise.all([
    import('web-tree-sitter'),
    // The addresses are written out so that the build sees them and puts the files beside the pages.
    readBytes(new URL('../../../node_modules/web-tree-sitter/web-tree-sitter.wasm', import.meta.url)),
    readBytes(new URL('../../../node_modules/tree-sitter-bash/tree-sitter-bash.wasm', import.meta.url)),
  ]);
  await Parser.init({ wasmBinary: engine });
  return new Parser().setLanguage(await Language.load(grammar));
}

/** Fetches the grammar, 1.6 MB, with the first command. Outside a page the caller says how files are read. */
export async function loadShellGrammar(readBytes: ReadBytes = fetchBytes): Promise<(text: string) => ShellNode> {
  parser ??= startParser(readBytes);
  try {
    const ready = await parser;
    return (text) => {
      const tree = ready.parse(text);
      if (!tree) throw new Error('The shell grammar gave no tree');
      return tree.rootNode;
    };
  } catch (error) {
    // The next command tries again.
    parser = undefined;
    throw error;
  }
}
