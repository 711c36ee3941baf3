import type { Element } from 'hast';
import { expect, test } from 'vitest';
import { type Answers, fieldsOf, readAnswers, writeAnswers } from './form-answers.ts';

const element = (tagName: string, properties: Element['properties'], ...children: Element[]): Element => ({
  type: 'element',
  tagName,
  properties,
  children,
});
const form = element(
  'genui-form-wizard',
  {},
  element('genui-radio-group', { name: 'Size' }, element('genui-radio', { value: 'small\nCity: Rome' })),
  element(
    'genui-checkbox-group',
    { name: 'Extras' },
    ...['tea', 'tea, with milk', 'green tea'].map((value) => element('genui-checkbox', { value })),
  ),
  element('genui-textarea', { name: 'Notes' }),
  element('genui-input', { name: 'Notes: more' }),
);
const fields = fieldsOf(form);

const cases: readonly [name: string, answers: Answers, text: string][] = [
  [
    'in the order of the answers',
    { Extras: ['tea', 'green tea'], Size: 'small' },
    'Extras: tea, green tea\nSize: small',
  ],
  ['an option with a comma', { Extras: ['tea, with milk', 'tea'] }, 'Extras: tea, with milk, tea'],
  [
    'a text of several lines',
    { Notes: 'One\nTime: nine\n\nTwo', Size: 'small' },
    'Notes: One\nTime: nine\n\nTwo\nSize: small',
  ],
  ['a name that begins like another', { 'Notes: more': 'x' }, 'Notes: more: x'],
];

test.each(cases)('what was answered is read again: %s', (_, answers, text) => {
  expect(writeAnswers(answers, fields)).toBe(text);
  expect(readAnswers(text, fields)).toEqual(answers);
});

test('a message that names no field is no answer, and emptied fields give none', () => {
  expect(readAnswers('Colour: red\nExtra: no', fields)).toBeUndefined();
  expect(writeAnswers({ Notes: '', Extras: [], Colour: 'red' }, fields)).toBe('');
});
