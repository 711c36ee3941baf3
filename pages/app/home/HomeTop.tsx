import { t } from '#pages/base/translate.ts';

export function HomeTop() {
  return <h1 style={{ margin: '20vh auto 24px', fontSize: 28 }}>{t('morning_greeting')}</h1>;
}
