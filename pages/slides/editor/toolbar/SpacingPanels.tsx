import { InputNumber, Slider } from 'antd';
import type { SlideSide } from '#contract/frames/slide-editor.ts';
import { t } from '#pages/base/translate.ts';
import { MarginIcon, TextSpacingIcon } from '#pages/icons/slide-icons.tsx';
import styles from './PPTToolbar.module.css';
import { leadingNumber, lineHeightOf } from './shown-look.ts';
import { ToolbarPanel } from './ToolbarPanel.tsx';
import type { ToolProps } from './tool-props.ts';

export function TextSpacingPanel({ shown, disabled, onCommand }: ToolProps) {
  const letterSpacing = leadingNumber(shown.letterSpacing);
  const lineHeight = lineHeightOf(shown);
  return (
    <ToolbarPanel tip={t('ppt_toolbar_text_spacing')} icon={<TextSpacingIcon />} disabled={disabled}>
      <p className={styles.label}>
        {t('ppt_toolbar_letter_spacing')} <span>{letterSpacing.toFixed(1)} px</span>
      </p>
      <Slider
        ariaLabelForHandle={t('ppt_toolbar_letter_spacing')}
        min={-5}
        max={20}
        step={0.1}
        value={letterSpacing}
        onChange={(value) => onCommand({ type: 'CHANGE_LETTER_SPACING', value: `${value}px` })}
      />
      <p className={styles.label}>
        {t('ppt_toolbar_line_height')} <span>{lineHeight.toFixed(1)}</span>
      </p>
      <Slider
        ariaLabelForHandle={t('ppt_toolbar_line_height')}
        min={0.5}
        max={5}
        step={0.1}
        value={lineHeight}
        onChange={(value) => onCommand({ type: 'CHANGE_LINE_HEIGHT', value: String(value) })}
      />
    </ToolbarPanel>
  );
}

const SIDES = [
  { direction: 'top', key: 'ppt_side_top', margin: 'marginTop', padding: 'paddingTop' },
  { direction: 'left', key: 'ppt_side_left', margin: 'marginLeft', padding: 'paddingLeft' },
  { direction: 'bottom', key: 'ppt_side_bottom', margin: 'marginBottom', padding: 'paddingBottom' },
  { direction: 'right', key: 'ppt_side_right', margin: 'marginRight', padding: 'paddingRight' },
] as const satisfies readonly { direction: SlideSide; [field: string]: string }[];

const KINDS = [
  { field: 'margin', type: 'CHANGE_MARGIN', title: 'ppt_toolbar_margin', min: -200, max: 500 },
  { field: 'padding', type: 'CHANGE_PADDING', title: 'ppt_toolbar_padding', min: 0, max: 300 },
] as const;

export function MarginPanel({ shown, disabled, onCommand }: ToolProps) {
  return (
    <ToolbarPanel tip={t('ppt_toolbar_margin_padding')} icon={<MarginIcon />} disabled={disabled}>
      {KINDS.map(({ field, type, title, min, max }) => (
        <fieldset key={field} className={styles.sides}>
          <legend className={styles.label}>{t(title)}</legend>
          {SIDES.map((side) => (
            <label key={side.direction} className={styles.side}>
              {t(side.key)}
              <InputNumber
                size="small"
                min={min}
                max={max}
                step={0.5}
                value={leadingNumber(shown[side[field]])}
                onChange={(value) =>
                  onCommand({ type, value: { direction: side.direction, value: `${Number(value ?? 0)}px` } })
                }
              />
            </label>
          ))}
        </fieldset>
      ))}
    </ToolbarPanel>
  );
}
