import { afterEach, beforeEach, expect, test } from 'vitest';
import { type OpenSlide, openSlide } from './open-slide.ts';

const ADDRESS = 'https://decks.example/7/first.html';
const DECK = [
  '<!DOCTYPE html>\r\n<html lang=en class="deck">\r\n<head><title>Tides</title>\r\n',
  '<style>h1 { color: navy }</style><script>draw("<p>")</script>\r\n</head>\r\n<body style=\'margin: 0\'>\r\n',
  '<h1 title=high>High &amp; low</h1>\r\n<p>Twice a <b>day</b>\r\n<p>Unclosed<br/>line <img src="boat.png">\r\n',
  '<svg viewBox="0 0 4 4"><path d="M0 0"/></svg><noscript><i>No script</i></noscript>\r\n<ul><li>One<li>Two</ul>\r\n',
  '<table><tr><td>Ebb</table>\r\n',
  '</body>\r\n</html>\r\n<!-- made by hand -->\r\n',
].join('');

let stage: HTMLElement;
let slide: OpenSlide;
const find = (selector: string) => slide.document.querySelector(selector) as HTMLElement;
const open = async (text: string) => {
  slide = await openSlide(text, ADDRESS, stage, () => {});
};

beforeEach(() => {
  stage = document.createElement('div');
  document.body.append(stage);
});
afterEach(() => {
  slide.history.close();
  stage.remove();
});

test.each([
  ['a deck with everything', DECK],
  ['no document type', '<p>One<p>Two'],
  ['a byte order mark', `\uFEFF${DECK}`],
  ['text behind the end', '<!doctype html><body><p>One</p></body></html>  Two'],
  ['wrong nesting', '<!doctype html><p>One <b>two <i>three</b> four</i></p><table><p>Five</table>'],
])('an untouched slide is its file, byte for byte: %s', async (_name, text) => {
  await open(text);
  expect(slide.write()).toBe(text);
});

test('what the editor puts into a slide for itself is no edit, and in no file', async () => {
  await open(DECK);
  slide.putOwn(slide.document.createElement('style'), find('title'));
  expect(slide.history.canUndo).toBe(false);
  slide.history.edit(() => find('h1').remove());
  slide.history.undo();
  expect(slide.write()).toBe(DECK);
});

/** An edit, and what the file has in place of what. */
const EDITS: readonly (readonly [name: string, edit: () => void, from: string, to: string])[] = [
  ['a text', () => (find('h1').firstChild as Text).replaceData(0, 4, 'Flood <'), 'High &amp;', 'Flood &lt; &amp;'],
  [
    'a new style',
    () => find('h1').setAttribute('style', 'color: red'),
    'title=high>',
    'title=high style="color: red">',
  ],
  [
    'a style that is there',
    () => find('body').setAttribute('style', 'margin: 1px'),
    "style='margin: 0'",
    'style="margin: 1px"',
  ],
  ['an attribute less', () => find('h1').removeAttribute('title'), '<h1 title=high>', '<h1>'],
  ['an element less', () => find('img').remove(), '<img src="boat.png">', ''],
  [
    'something new at the end',
    () => find('body').append(slide.document.createElement('hr')),
    '</table>\r\n</body>',
    '</table>\r\n<hr></body>',
  ],
  [
    'a style for what has no tag',
    () => find('tbody').setAttribute('style', 'color: red'),
    '<table><tr><td>Ebb</table>',
    '<table><tbody style="color: red"><tr><td>Ebb</tr></tbody></table>',
  ],
  ['a child moved', () => find('ul').append(find('li')), '<li>One<li>Two</ul>', '<li>Two</li><li>One</li></ul>'],
];

test.each(EDITS)(
  'only what was edited is written anew, and undone leaves no trace: %s',
  async (_name, edit, from, to) => {
    await open(DECK);
    slide.history.edit(edit);
    expect(slide.write()).toBe(DECK.replace(from, to));
    expect(slide.history.undo()).toBe(true);
    expect(slide.write()).toBe(DECK);
    slide.history.redo();
    expect(slide.write()).toBe(DECK.replace(from, to));
  },
);

test('many edits, typed ones among them, go back one by one to the file as it was', async () => {
  await open(DECK);
  for (const [, edit] of EDITS) slide.history.edit(edit);
  (find('p').firstChild as Text).appendData('typed');
  expect(slide.history.isUnsaved).toBe(true);
  while (slide.history.undo());
  expect(slide.write()).toBe(DECK);
  expect(slide.history.isUnsaved).toBe(false);
});

test('steps of one kind that follow each other quickly are one; a saved slide knows what came after', async () => {
  await open(DECK);
  const colour = (value: string) => slide.history.edit(() => find('h1').style.setProperty('color', value), 'colour');
  for (const value of ['red', 'green', 'blue']) colour(value);
  slide.history.markSaved();
  colour('white');
  slide.history.undo();
  expect(slide.history.isUnsaved).toBe(false);
  expect(find('h1').style.color).toBe('blue');
  slide.history.undo();
  expect(find('h1').hasAttribute('style')).toBe(false);
  expect(slide.history.isUnsaved).toBe(true);
  expect(slide.history.canUndo).toBe(false);
});

test('a text that browsers would read otherwise is written as it stands on the stage', async () => {
  await open('<!doctype html><p>One <b>two <i>three</b> four</i></p><p>Five</p>');
  slide.history.edit(() => (find('i').firstChild as Text).replaceData(0, 5, '3'));
  const read = new DOMParser().parseFromString(slide.write(), 'text/html');
  expect(read.body.textContent).toBe('One two 3 fourFive');
  expect(slide.write()).toContain('<p>Five</p>');
});
