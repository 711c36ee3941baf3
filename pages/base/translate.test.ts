import { afterEach, beforeAll, expect, test } from 'vitest';
import { setLanguage } from './language.ts';
import { en } from './texts/en.ts';
import { zh } from './texts/zh.ts';
import { loadTexts, t, textOrKey, tIn, type TextKey } from './translate.ts';

beforeAll(async () => {
  await loadTexts('zh');
});
afterEach(() => setLanguage('en'));

const placeholders = (text: string) => text.match(/%s|\{\{?\w+\}\}?/g);

test('both languages have a text for every key, with the same placeholders in the same order', () => {
  const faulty = (Object.keys(en) as TextKey[]).filter(
    (key) => !en[key].trim() || !zh[key]?.trim() || String(placeholders(en[key])) !== String(placeholders(zh[key])),
  );
  expect(faulty).toEqual([]);
});

test('no English text holds Chinese or looks like a key', () => {
  const faulty = Object.values(en).filter((text) => /\p{Script=Han}|^[a-z]+(?:_[a-z]+)+$/u.test(text));
  expect(faulty).toEqual([]);
});

test('values fill the placeholders in order and are not read again', () => {
  expect(t('folder_permission_modal_desc_3_plus', 'a', 'b', 'c', 2)).toBe(
    'Allow Orbisk Agent to read, write, and edit your folders a, b, c, and 2 more?',
  );
  expect(t('change_admin_to_member_modal_title', '$& {{m}}', '50%s')).toBe('Change $& {{m}} to 50%s ?');
  expect(t('folder_tooltip')).toContain('{{path}}');
});

test('the compiler counts the values', () => {
  // @ts-expect-error: a second value is missing
  expect(t('verification_code_sent_to', '+86')).toBe('Verification code sent to +86 ');
  // @ts-expect-error: a language is no value
  expect(t('cancel', 'zh')).toBe('Cancel');
});

test('the page speaks its language, a chat its own', () => {
  setLanguage('zh');
  expect(t('cancel')).toBe('取消');
  expect(tIn('en', 'cancel')).toBe('Cancel');
  expect(tIn('', 'cancel')).toBe('取消');
  setLanguage('fr');
  expect(t('cancel')).toBe('Cancel');
  expect(tIn('zh-Hans', 'bind_to_chat', 7)).toContain('7');
});

test.each([
  ['cancel', 'Cancel'],
  ['Top pick', 'Top pick'],
  ['constructor', 'constructor'],
  ['', ''],
])('a text of the service, "%s", shows as "%s"', (text, shown) => expect(textOrKey(text)).toBe(shown));
