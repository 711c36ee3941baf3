import { expect, test } from 'vitest';
import { completeIncompleteMarkdown } from './complete-incomplete-markdown.ts';

const link = '](streamdown:incomplete-link)';

const cases: readonly [text: string, completed: string][] = [
  ['read [the man', `read [the man${link}`],
  ['read [the manual](https://exa', `read [the manual${link}`],
  ['read [the manual](https://example.com) now', 'read [the manual](https://example.com) now'],
  ['see ![a view](https://exa', 'see '],
  ['- a\n- [ ', '- a'],
  ['this is **bold', 'this is **bold**'],
  ['this is **bold*', 'this is **bold**'],
  ['this is ***both', 'this is ***both***'],
  ['**a** and *b', '**a** and *b*'],
  ['**bold with `code', '**bold with `code`**'],
  ['an opening **', 'an opening '],
  ['* item', '* item'],
  ['- **name', '- **name**'],
  ['- **Option A - the fast', '- **Option A - the fast**'],
  ['as in [[1]](https://exa', `as in [[1]${link}`],
  ['see https://example.com/_a_b/_c', 'see https://example.com/_a_b/_c'],
  ['he said *"yes', 'he said *"yes*'],
  ['AT&T &am', 'AT&T '],
  ['so $\\frac{a', 'so '],
  ['Cost:\n| a | **b', 'Cost:\n| a | **b**\n| --- | --- |'],
  ['    **code', '    **code'],
  ['<div>\n**text', '<div>\n**text'],
  ['snake_case_name', 'snake_case_name'],
  ['an _italic word', 'an _italic word_'],
  ['$a_b$ and c', '$a_b$ and c'],
  ['run `npm', 'run `npm`'],
  ['~~gone', '~~gone~~'],
  ['so $$x = 1', 'so $$x = 1$$'],
  ['```js', '```js'],
  ['- a\n  ```js\n  **b', '- a\n  ```js\n  **b'],
  ['```js\n**a\n```\nthen **b', '```js\n**a\n```\nthen **b**'],
  ['one <thi', 'one '],
  ['a < b', 'a < b'],
  ['Things:\n-', 'Things:'],
  ['| a | b', '| a | b\n| --- | --- |'],
  ['| a | b |\n| -', '| a | b |\n| --- | --- |'],
  ['| a |\n| --- |\n| **b', '| a |\n| --- |\n| **b**'],
];

test.each(cases)('%j', (text, completed) => expect(completeIncompleteMarkdown(text)).toBe(completed));
