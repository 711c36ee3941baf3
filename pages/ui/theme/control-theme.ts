import type { ThemeConfig } from 'antd';
import { tokenColour, type SemanticToken, type ThemeName } from './tokens.ts';

/** The look of the `antd` controls. It gets plain colours, because it computes shades from them. */
export function controlTheme(theme: ThemeName): ThemeConfig {
  const colour = (name: SemanticToken) => tokenColour(name, theme);
  return {
    token: {
      colorPrimary: colour('border_accent'),
      colorPrimaryHover: colour('border_heavy'),
      colorPrimaryBorderHover: colour('border_heavy'),
      colorError: colour('text_status_error'),
      colorText: colour('text_default_primary'),
      colorTextPlaceholder: colour('text_default_tertiary'),
      colorTextDescription: colour('text_default_tertiary'),
      colorLink: colour('text_default_accent'),
      colorBorder: colour('border_default'),
      colorBorderDisabled: colour('border_default'),
      colorBorderSecondary: colour('border_default'),
      colorBgBase: colour('bg_grouped_secondary'),
      colorBgContainer: colour('bg_grouped_secondary_elevated'),
      colorBgElevated: colour('bg_grouped_secondary_elevated'),
      borderRadius: 8,
      fontFamily: 'inherit',
    },
    components: {
      Input: inputColours(colour),
      DatePicker: inputColours(colour),
      Select: { ...inputColours(colour), activeBorderColor: colour('text_default_primary') },
      Segmented: {
        trackBg: colour('bg_default_tertiary'),
        itemColor: colour('text_default_secondary'),
        itemSelectedBg: colour('bg_default_primary'),
        itemSelectedColor: colour('text_default_primary'),
        itemHoverBg: colour('bg_default_primary'),
        itemHoverColor: colour('text_default_primary'),
        borderRadius: 100,
        borderRadiusSM: 100,
        borderRadiusXS: 100,
      },
      Switch: {
        trackMinWidth: 28,
        trackHeight: 16,
        handleSize: 12,
        innerMinMargin: 6,
        innerMaxMargin: 16,
        colorPrimary: colour('icon_interaction_accent_accent'),
        colorPrimaryHover: colour('icon_interaction_accent_accent'),
        colorTextQuaternary: colour('bg_interaction_tertiary_press'),
        colorTextTertiary: colour('bg_interaction_tertiary_press'),
      },
      Slider: {
        railBg: colour('bg_interaction_tertiary_press'),
        railHoverBg: colour('bg_interaction_tertiary_press'),
        trackBg: colour('icon_interaction_accent_accent'),
        trackHoverBg: colour('icon_interaction_accent_accent'),
        handleColor: colour('icon_interaction_accent_accent'),
        handleActiveColor: colour('icon_interaction_accent_accent'),
      },
      Form: { verticalLabelPadding: '0 0 6px', itemMarginBottom: 12 },
      Radio: { colorBgContainer: 'transparent' },
    },
  };
}

function inputColours(colour: (name: SemanticToken) => string) {
  return {
    colorBorder: colour('border_default'),
    hoverBorderColor: colour('border_heavy'),
    activeBorderColor: colour('border_heavy'),
  };
}
