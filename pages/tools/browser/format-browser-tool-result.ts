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
}

interface Texts {
  /** What has happened: a sentence or a record. Nothing when it has not happened after all. */
  readonly done: (args: BrowserActionParams, answer: BrowserAnswer) => string | object | undefined;
  /** What could not be done. */
  readonly failed: (args: BrowserActionParams) => string;
  /** For a file that there should be. */
  readonly notSaved?: string;
}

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
    done: (_args, { url = '', title = '' }) => ({
      message: `Successfully navigated to "${title}" (${url})`,
      type: 'navigate',
      url,
      title,
    }),
    failed: ({ url = 'URL' }) => `Failed to navigate to "${url}"`,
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

/** The list of a page's elements, or the file that holds it when it is long. */
function describePage(answer: BrowserAnswer): object {
  const { url, title, file_path: file, compact_structure: structure, structure_file_path: structureFile } = answer;
  const hint = [
    `Page: "${title}"`,
    file && `HTML saved to: ${file}`,
    structure
      ? structure.error
        ? 'The interactive elements could not be listed'
        : `${structure.c} interactive elements`
      : structureFile && `Structure saved to: ${structureFile} (read this file)`,
  ];
  return {
    type: 'dom',
    page_title: title,
    page_url: url,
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
  if (!answer.success) return failedWith(`${failed(args)}: ${answer.error}`);
  const result = done(args, answer) || undefined;
  if (!result) return failedWith(notSaved);
  const message = typeof result === 'string' ? result : JSON.stringify(result);
  return { message, is_error: false, non_fatal_error: false };
}
