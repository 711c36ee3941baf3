import type { BrowserActionParams, CompactPageStructure } from '#contract/bridge/browser.ts';
import type { ToolResult } from '#contract/records/tool-call.ts';
import type { BROWSER_TOOL_NAMES } from '#contract/tools.ts';
import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';
import { failedWith } from '../handle-tool-call.ts';
import { readPosition } from './read-position.ts';

export type BrowserTool = keyof typeof BROWSER_TOOL_NAMES;

/** What the shell answers, whatever the tool. */
export interface BrowserAnswer {
  readonly success: boolean;
  readonly error?: string;
  readonly url?: string;
  readonly title?: string;
  readonly file_path?: string;
  readonly width?: number;
  readonly height?: number;
  readonly format?: string;
  readonly compact_structure?: CompactPageStructure;
  readonly structure_file_path?: string;
  readonly isDownload?: boolean;
  readonly news?: readonly string[];
}

/** A record, with a sentence for the agent to read. */
type Told = Readonly<Record<string, unknown>>;

interface Texts {
  /** What has happened: a sentence or a record. Nothing when it has not happened after all. */
  readonly done: (args: BrowserActionParams, answer: BrowserAnswer) => string | Told | undefined;
  /** What could not be done. */
  readonly failed: (args: BrowserActionParams) => string;
  /** For a file that there should be. */
  readonly notSaved?: string;
}

const MOST_LETTERS = 500;
/** As much of an address as `resumeSession` can still open. */
const LONGEST_ADDRESS = 8000;
const cut = (text = '', most = MOST_LETTERS) => (text.length > most ? `${text.slice(0, most)}…` : text);
const percent = (share: number) => `${Math.round(share * 100)}%`;

function placeOf(args: BrowserActionParams): string | undefined {
  const position = readPosition(args);
  return position && `position (${percent(position.x)}, ${percent(position.y)})`;
}

function keysOf({ key = 'key', modifiers }: BrowserActionParams): string {
  const { data } = parseJsonOrObject(modifiers);
  const held = Array.isArray(data) ? (data as string[]) : [modifiers].filter(Boolean);
  return [...held, key].join('+');
}

/** The words in which the agent learns what became of its calls. */
const TEXTS: Readonly<Record<BrowserTool, Texts>> = {
  NAVIGATE: {
    done(_args, answer) {
      const [url, title] = [cut(answer.url), cut(answer.title)];
      const message = answer.isDownload
        ? `The address is that of a file. The browser still shows "${title}" (${url})`
        : `Successfully navigated to "${title}" (${url})`;
      // When the chat is opened again, so is this page, and not the file.
      const page = answer.isDownload && { page_url: cut(answer.url, LONGEST_ADDRESS) };
      return { message, type: 'navigate', url, title, ...page };
    },
    failed: ({ url = 'URL' }) => `Failed to navigate to "${cut(url)}"`,
  },
  GO_BACK: { done: () => 'Navigated back to previous page', failed: () => 'Failed to go back' },
  GO_FORWARD: { done: () => 'Navigated forward to next page', failed: () => 'Failed to go forward' },
  RELOAD: { done: () => 'Page reloaded successfully', failed: () => 'Failed to reload page' },
  CLICK: {
    done(args) {
      if (args.selector) return `Clicked on element "${args.selector}"`;
      const place = placeOf(args);
      return place ? `Clicked at ${place}` : 'Click action completed';
    },
    failed: ({ selector }) => (selector ? `Failed to click element "${selector}"` : 'Failed to click'),
  },
  TYPE: {
    done(args) {
      if (!args.text) return 'Type action completed';
      // With both, the text goes to where the position is.
      const target = args.selector && !readPosition(args) ? `element "${args.selector}"` : 'the focused element';
      return `Typed "${args.text}" into ${target}`;
    },
    failed: ({ selector }) => (selector ? `Failed to type into element "${selector}"` : 'Failed to type text'),
  },
  PRESS_KEY: {
    done: (args) => `Pressed ${keysOf(args)}`,
    failed: ({ key = 'key' }) => `Failed to press key "${key}"`,
  },
  SCROLL: {
    done(args) {
      if (args.direction && args.distance) return `Scrolled ${args.direction} by ${args.distance}px`;
      const place = placeOf(args);
      return place ? `Scrolled to ${place}` : 'Scroll action completed';
    },
    failed: () => 'Failed to scroll',
  },
  HOVER: {
    done: ({ selector }) => (selector ? `Hovered over element "${selector}"` : 'Hover action completed'),
    failed: () => 'Failed to hover',
  },
  SCREENSHOT: {
    done: (_args, { file_path, width, height, format }) =>
      file_path && {
        message: `Screenshot saved to: ${file_path} (${width}x${height}, ${format})`,
        type: 'screenshot',
        file_path,
      },
    failed: () => 'Failed to take screenshot',
    notSaved: 'Failed to save screenshot',
  },
  GET_DOM: { done: (_args, answer) => describePage(answer), failed: () => 'Failed to get DOM' },
  HTML_TO_MARKDOWN: {
    done: (_args, { file_path }) =>
      file_path && { message: `Markdown saved to: ${file_path}`, type: 'markdown', file_path },
    failed: () => 'Failed to convert HTML to Markdown',
    notSaved: 'Failed to convert HTML to Markdown',
  },
  WAIT_FOR: {
    done({ selector, timeout }) {
      if (selector) return `Wait completed for element "${selector}"`;
      return timeout ? `Wait completed after ${timeout}ms` : 'Wait completed';
    },
    failed: () => 'Wait failed',
  },
};

function countElements({ c: count, all, error }: CompactPageStructure): string {
  if (error) return 'The interactive elements could not be listed';
  return all ? `${count} of ${all} interactive elements` : `${count} interactive elements`;
}

/** The list of a page's elements, or the file that holds it when it is long. */
function describePage(answer: BrowserAnswer): Told {
  const title = cut(answer.title);
  const { url, file_path: file, compact_structure: structure, structure_file_path: structureFile } = answer;
  const hint = [
    `Page: "${title}"`,
    file && `HTML saved to: ${file}`,
    structure ? countElements(structure) : structureFile && `Structure saved to: ${structureFile} (read this file)`,
  ];
  return {
    type: 'dom',
    page_title: title,
    page_url: cut(url, LONGEST_ADDRESS),
    ...(file && { origin_dom_file_path: file }),
    ...(structure ? { page_structure: structure } : structureFile && { page_structure_file_path: structureFile }),
    hint: hint.filter(Boolean).join('. '),
  };
}

/** Tells the agent what came of a call, by the call's own arguments and the shell's answer. */
export function formatBrowserToolResult(
  tool: BrowserTool,
  answer: BrowserAnswer,
  args: BrowserActionParams,
): ToolResult {
  const { done, failed, notSaved = '' } = TEXTS[tool];
  const { news = [] } = answer;
  const withNews = (words: string) => [words, ...news].join('. ');
  if (!answer.success) return failedWith(withNews(`${failed(args)}: ${answer.error}`));
  const result = done(args, answer) || undefined;
  if (!result) return failedWith(withNews(notSaved));
  if (typeof result === 'string') return { message: withNews(result), is_error: false, non_fatal_error: false };
  // Each record has its sentence.
  const words = 'message' in result ? 'message' : 'hint';
  const message = JSON.stringify({ ...result, [words]: withNews(String(result[words])) });
  return { message, is_error: false, non_fatal_error: false };
}
