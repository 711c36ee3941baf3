import type { FormItemProps } from '#pages/ui/fields/FormItem.tsx';
import { t } from '#pages/base/translate.ts';

type Rules = NonNullable<FormItemProps['rules']>;

/** A key is needed, and `isTaken` must not know it. */
export const keyRules = (isTaken: (key: string) => boolean): Rules => [
  { required: true, whitespace: true, message: t('key_required') },
  {
    validator: (_rule, key: string) =>
      isTaken(key.trim()) ? Promise.reject(new Error(t('key_already_exists'))) : Promise.resolve(),
  },
];

export const valueRules = (): Rules => [{ required: true, message: t('value_required') }];
