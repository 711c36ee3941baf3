import { beforeEach, expect, test } from 'vitest';
import { openNodePage } from '#testing/node-page.ts';
import { isNews, rememberUpdateRead } from './announcement-records.ts';

beforeEach(() => void openNodePage({}));

const KEY = 'UPDATE_MODAL_INFO_KEY';
const cases: [name: string, stored: string, update: object, isShown: boolean][] = [
  ['the first announcement', '', { update_time: 100 }, true],
  ['after an unreadable record', '{"update', { update_time: 100 }, true],
  ['a newer one', '{"is_read":true,"update_time":100}', { update_time: 200 }, true],
  ['the same one', '{"is_read":true,"update_time":200}', { update_time: 200 }, false],
  ['one that can not be compared', '{"is_read":true}', { update_time: 200 }, false],
  ['one for this user', '', { update_time: 1, white_list_user_ids: ['8', '7'] }, true],
  ['one for others', '', { update_time: 1, white_list_user_ids: ['8'] }, false],
];
for (const [name, stored, update, isShown] of cases) {
  test(`${name} is ${isShown ? '' : 'not '}news`, () => {
    localStorage.setItem(KEY, stored);
    expect(isNews(update, ['', '7'])).toBe(isShown);
  });
}

test('what was read stays read', () => {
  rememberUpdateRead({ update_time: 5 });
  expect([isNews({ update_time: 5 }, []), isNews({ update_time: 6 }, [])]).toEqual([false, true]);
});
