import type { MouseEvent } from 'react';
import { t } from '#pages/base/translate.ts';
import { Select } from '#pages/ui/fields/Select.tsx';
import styles from './PPTToolbar.module.css';
import type { ToolProps } from './tool-props.ts';

const HEADINGS = [
  { value: 'p', key: 'ppt_toolbar_paragraph' },
  { value: 'h1', key: 'ppt_toolbar_heading_1' },
  { value: 'h2', key: 'ppt_toolbar_heading_2' },
  { value: 'h3', key: 'ppt_toolbar_heading_3' },
] as const;
type Heading = (typeof HEADINGS)[number]['value'];

const FONTS = [
  'SimSun, serif',
  'SimHei, sans-serif',
  'Microsoft YaHei, sans-serif',
  'Arial, sans-serif',
  'Times New Roman, serif',
  'Helvetica, sans-serif',
];
const SIZES = [12, 14, 16, 18, 20, 24, 28, 32, 36, 48].map((size) => ({ value: `${size}px`, label: `${size}px` }));

const firstFont = (family: string) => family.split(',')[0];

/** The browser puts names with blanks in quotes. */
const unquoted = (family: string) => family.replaceAll('"', '');

/** What kind of text it is, in which letters. Slides also have what is not in the lists: it is shown by its name. */
export function TextSelects({ shown, disabled, onCommand }: ToolProps) {
  /** Whoever chooses by mouse types on in the slide; by keyboard, Tab leads on to the next list. */
  const typeOn = ({ target }: MouseEvent) => {
    if ((target as Element).closest('.ant-select-item-option')) onCommand({ type: 'TYPE_ON' });
  };
  return (
    <span role="presentation" className={styles.direct} onClick={typeOn}>
      <Select
        aria-label={t('ppt_toolbar_text_kind')}
        className={styles.kind}
        disabled={disabled}
        value={shown.tagName ?? 'p'}
        options={HEADINGS.map(({ value, key }) => ({ value, label: t(key) }))}
        onChange={(value) => onCommand({ type: 'CHANGE_HEADING', value: value as Heading })}
      />
      <Select
        aria-label={t('ppt_toolbar_font')}
        className={styles.font}
        disabled={disabled}
        value={unquoted(shown.fontFamily ?? 'inherit')}
        labelRender={({ label, value }) => label ?? firstFont(String(value))}
        options={[
          { value: 'inherit', label: t('ppt_toolbar_font_default') },
          ...FONTS.map((value) => ({ value, label: firstFont(value) })),
        ]}
        onChange={(value) => onCommand({ type: 'CHANGE_FONT_FAMILY', value })}
      />
      <Select
        aria-label={t('ppt_toolbar_font_size')}
        className={styles.size}
        disabled={disabled}
        value={shown.fontSize ?? '16px'}
        options={SIZES}
        onChange={(value) => onCommand({ type: 'CHANGE_FONT_SIZE', value })}
      />
    </span>
  );
}
