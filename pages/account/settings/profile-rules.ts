import type { Rule } from 'antd/es/form';
import { type TextKey, t } from '#pages/base/translate.ts';

const NAME_SIGNS = /^[A-Za-z\d\u4E00-\u9FA5_\s-]*$/;
const WEB_ADDRESS = /^https?:\/\/([a-z\d-]+\.)+[a-z]{2,}(\/\S*)?$/i;

/** The check sees the text without the white space around it. */
const rule = (isFaulty: (text: string) => boolean, message: TextKey): Rule => ({
  validator: (_rule, value = '') =>
    isFaulty(String(value).trim()) ? Promise.reject(new Error(t(message))) : Promise.resolve(),
});

/** The message of the first broken rule stands under the field. */
export const nameRules = (): Rule[] => [
  rule((name) => !name, 'account_user_name_required'),
  rule((name) => name.length < 2, 'account_user_name_too_short'),
  rule((name) => name.length > 100, 'account_user_name_too_long'),
  rule((name) => !NAME_SIGNS.test(name), 'account_user_name_invalid_chars'),
];

export const linkRules = (): Rule[] => [
  rule((link) => link !== '' && !WEB_ADDRESS.test(link), 'account_social_media_url_invalid'),
];
