import type { ExtractContentParams, ExtractContentResult } from '#contract/bridge/website.ts';
import { fetchHtml } from './fetch-html.ts';
import { siteToMarkdown } from './site-to-markdown.ts';

const MAX_TASKS = 10;
const TIPS =
  'For these URLs where content extraction failed, if the content can be dynamically extracted via a browser, you may try using the tool `interact_with_website` to extract the content.';

/** The Markdown of one page, or null when there is none to be had. */
export async function extractSingleWebsite(url: string): Promise<string | null> {
  if (!URL.canParse(url)) {
    console.error('[WebsiteModule] URL parsing error:', url);
    return null;
  }
  const { protocol } = new URL(url);
  if (protocol !== 'http:' && protocol !== 'https:') {
    console.error(`[WebsiteModule] Unsupported protocol: ${protocol}`);
    return null;
  }
  console.log(`[WebsiteModule] Fetching HTML from: ${url}`);
  const html = await fetchHtml(url).catch((error: unknown) => {
    console.error('[WebsiteModule] HTTP request error:', error);
  });
  if (html === undefined) return null;
  try {
    console.log(`[WebsiteModule] Converting HTML to Markdown for: ${url}`);
    const markdown = siteToMarkdown(html);
    console.log(`[WebsiteModule] Successfully converted to Markdown (${markdown.length} chars) for: ${url}`);
    return markdown;
  } catch (error) {
    console.error('[WebsiteModule] Error converting HTML to Markdown:', error);
    return null;
  }
}

function findFault(
  tasks: NonNullable<ExtractContentParams['tasks']>,
): Pick<ExtractContentResult, 'error' | 'failed_urls'> | undefined {
  if (!tasks.length) return { error: 'No tasks provided.', failed_urls: [] };
  if (tasks.length > MAX_TASKS) {
    return { error: `Maximum ${MAX_TASKS} tasks per call. Got ${tasks.length} tasks.`, failed_urls: [] };
  }
  const wrong = tasks.find(({ url }) => !url?.startsWith('https://'));
  return wrong && { error: `Invalid URL: ${wrong.url}. URL must start with https://`, failed_urls: [wrong.url] };
}

/** Reads pages one after the other. A page that fails is listed and never fails the call. */
export async function extractContentFromWebsites({
  tasks = [],
  mode = 'precise',
}: ExtractContentParams): Promise<ExtractContentResult> {
  const startTime = Date.now();
  console.log(`[WebsiteModule] Extracting content from ${tasks.length} websites, mode: ${mode}`);
  const fault = findFault(tasks);
  if (fault) return { success: false, results: {}, ...fault, duration: Date.now() - startTime };

  const results: ExtractContentResult['results'] = {};
  const display_data: Record<string, string> = {};
  const failed_urls: string[] = [];
  for (const { url } of tasks) {
    console.log(`[WebsiteModule] Extracting: ${url}`);
    const content = await extractSingleWebsite(url);
    display_data[url] = content || 'Error: Failed to extract content';
    if (content) results[url] = { content };
    else failed_urls.push(url);
  }
  const succeeded = tasks.length - failed_urls.length;
  const duration = Date.now() - startTime;
  const counts = `${succeeded} succeeded, ${failed_urls.length} failed`;
  console.log(`[WebsiteModule] Extraction completed: ${counts}, duration: ${duration}ms`);
  return {
    success: succeeded > 0,
    results,
    failed_urls,
    display_data,
    ...(failed_urls.length && { tips: TIPS }),
    duration,
  };
}
