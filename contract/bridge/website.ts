import type { Timed } from './outcome.ts';
import { operation } from './table.ts';

export interface ExtractContentParams {
  /** One to ten pages. */
  tasks?: { url: string; prompt?: string }[];
  mode?: string;
}
export interface ExtractContentResult extends Timed {
  success: boolean;
  results: Record<string, { content: string }>;
  failed_urls: string[];
  display_data?: Record<string, string>;
  tips?: string;
  error?: string;
}

export const websiteBridge = {
  extractContentFromWebsites: operation<(params: ExtractContentParams) => ExtractContentResult>('website:extract'),
};
