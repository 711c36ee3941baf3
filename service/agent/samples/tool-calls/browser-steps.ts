import type { SampleRows } from './sample-row.ts';

const FOLDER = '/home/robin/harbour/.agent/browser';
const acted = (name: string, args: object, result: string) => ({ names: [name], args, result, shows: result });

export const browserSteps: SampleRows = (origin) => {
  const page = `${origin}/sites/tide-tables`;
  const screenshots = [
    { url: `${origin}/samples/evening.svg`, title: 'Opens the tide tables' },
    { url: `${origin}/samples/morning.svg`, title: 'Chooses Saturday' },
    { url: `${origin}/samples/ferry.svg`, title: 'Reads the time of high tide' },
  ];
  return [
    {
      types: ['BrowserUse'],
      args: { task: 'Find the high tide of Saturday' },
      result: { step_screenshots: screenshots },
      shows: 'Chooses Saturday',
    },
    {
      types: ['BrowserUse'],
      args: { task: 'Open the tide tables' },
      result: { step_screenshots: screenshots.slice(0, 1) },
      shows: 'Opens the tide tables',
    },
    {
      types: ['BrowserAgent'],
      args: { query: 'When is high tide on Saturday?' },
      result: { task_summary: 'High tide is at 12:31, with 3.8 m.' },
      shows: 'High tide is at 12:31',
    },
    {
      types: ['TakeScreenshot'],
      args: { url: page },
      result: { screenshot_url: `${origin}/samples/evening.svg`, page_title: 'Tide tables for beginners' },
      shows: 'Tide tables for beginners',
    },
    {
      names: ['browser_navigate'],
      args: { url: page },
      result: { message: `Successfully navigated to "Tide tables" (${page})`, type: 'navigate', url: page },
      shows: page,
    },
    { names: ['browser_reload'], args: {}, result: { type: 'navigate', url: page }, shows: page },
    {
      names: ['browser_get_dom'],
      args: {},
      result: {
        type: 'dom',
        page_title: 'Tide tables',
        page_url: page,
        origin_dom_file_path: `${FOLDER}/dom_tides_1.html`,
        hint: `Page: "Tide tables". HTML saved to: ${FOLDER}/dom_tides_1.html`,
      },
      shows: 'dom_tides_1.html',
    },
    {
      names: ['browser_html_to_markdown'],
      args: { file_path: `${FOLDER}/dom_tides_1.html` },
      result: { message: 'Markdown saved', type: 'markdown', file_path: `${FOLDER}/dom_tides_1.md` },
      shows: 'dom_tides_1',
    },
    {
      names: ['browser_screenshot'],
      args: {},
      result: { message: 'Screenshot saved', type: 'screenshot', file_path: `${FOLDER}/screenshot_tides_1.png` },
      shows: 'screenshot_tides_1.png',
    },
    acted('browser_click', { selector: '#saturday' }, 'Clicked on element "#saturday"'),
    acted('browser_type', { selector: '#day', text: 'Sat' }, 'Typed "Sat" into element "#day"'),
    acted('browser_press_key', { key: 'Enter' }, 'Pressed Enter'),
    acted('browser_scroll', { direction: 'down', distance: 400 }, 'Scrolled down by 400px'),
    acted('browser_hover', { selector: '#high' }, 'Hovered over element "#high"'),
    acted('browser_wait_for', { timeout: 500 }, 'Wait completed after 500ms'),
    acted('browser_go_back', {}, 'Navigated back to previous page'),
    acted('browser_go_forward', {}, 'Navigated forward to next page'),
  ];
};
