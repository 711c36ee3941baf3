// Names under which the service sends the tools that run on this machine, by the operation they ask for.

export const BASH_TOOL_NAMES = {
  EXECUTE: ['mcp_inner.trelvo.bash.v1', 'bash'],
  GET_OUTPUT: ['mcp_inner.trelvo.bash_output.v1', 'bash_output'],
  KILL_SHELL: ['mcp_inner.trelvo.kill_shell.v1', 'kill_shell'],
} as const;

export const FILE_TOOL_NAMES = {
  READ: ['mcp_inner.trelvo.Read.v1', 'Read'],
  WRITE: ['mcp_inner.trelvo.Write.v1', 'Write'],
  EDIT: ['mcp_inner.trelvo.Edit.v1', 'Edit'],
  MULTI_EDIT: ['mcp_inner.trelvo.MultiEdit.v1', 'MultiEdit'],
  GLOB: ['mcp_inner.trelvo.Glob.v1', 'Glob'],
  GREP: ['mcp_inner.trelvo.Grep.v1', 'Grep'],
  LIST: ['mcp_inner.trelvo.List.v1', 'List'],
  STAT: ['mcp_inner.trelvo.Stat.v1', 'Stat'],
  DELETE: ['mcp_inner.trelvo.Delete.v1', 'Delete'],
  MOVE: ['mcp_inner.trelvo.Move.v1', 'Move'],
  COPY: ['mcp_inner.trelvo.Copy.v1', 'Copy'],
  TRASH: ['mcp_inner.trelvo.Trash.v1', 'Trash', 'file_trash', 'trash_file'],
} as const;

export const BROWSER_TOOL_NAMES = {
  NAVIGATE: 'mcp_inner.trelvo.browser_navigate.v1',
  GO_BACK: 'mcp_inner.trelvo.browser_go_back.v1',
  GO_FORWARD: 'mcp_inner.trelvo.browser_go_forward.v1',
  RELOAD: 'mcp_inner.trelvo.browser_reload.v1',
  CLICK: 'mcp_inner.trelvo.browser_click.v1',
  TYPE: 'mcp_inner.trelvo.browser_type.v1',
  PRESS_KEY: 'mcp_inner.trelvo.browser_press_key.v1',
  SCROLL: 'mcp_inner.trelvo.browser_scroll.v1',
  HOVER: 'mcp_inner.trelvo.browser_hover.v1',
  SCREENSHOT: 'mcp_inner.trelvo.browser_screenshot.v1',
  GET_DOM: 'mcp_inner.trelvo.browser_get_dom.v1',
  HTML_TO_MARKDOWN: 'mcp_inner.trelvo.browser_html_to_markdown.v1',
  WAIT_FOR: 'mcp_inner.trelvo.browser_wait_for.v1',
} as const;

type NameTable = Readonly<Record<string, readonly string[]>>;

/** The operation that a tool name asks for, letter case ignored. */
export function toolKey<Table extends NameTable>(table: Table, name: string): keyof Table | undefined {
  const wanted = name.toLowerCase();
  return Object.keys(table).find((key) => table[key]?.some((known) => known.toLowerCase() === wanted));
}

/** Whose work a tool is that runs on this machine. */
export type ToolFamily = 'bash' | 'file' | 'browser';

// Every call of a chat is asked for its family, as soon as the chat opens.
const namesIn = (table: NameTable) => Object.values(table).flatMap((names) => names.map((name) => name.toLowerCase()));
const bashNames = new Set(namesIn(BASH_TOOL_NAMES));
const fileNames = new Set(namesIn(FILE_TOOL_NAMES));
const browserNames = new Set<string>(Object.values(BROWSER_TOOL_NAMES));

export function toolFamily(name: string): ToolFamily | undefined {
  // The browser's tools are told apart by letter case too.
  if (browserNames.has(name)) return 'browser';
  if (bashNames.has(name.toLowerCase())) return 'bash';
  return fileNames.has(name.toLowerCase()) ? 'file' : undefined;
}
export const isBrowserNavigateTool = (name: string): boolean => name === BROWSER_TOOL_NAMES.NAVIGATE;
