/**
 * Every colour, radius and spacing of the pages. `ThemeRoot` publishes the table as style variables, so a style sheet
 * writes `var(--text_default_primary)` and follows the theme by itself. Plain data: scripts read this file as well.
 */
export type ThemeName = 'light' | 'dark';

const COLOURS = {
  blue_25: '#f7fafe',
  blue_50: '#edf6ff',
  blue_75: '#e0efff',
  blue_100: '#cfe6fe',
  blue_200: '#a6d1fe',
  blue_300: '#68b3ff',
  blue_400: '#0094fc',
  blue_500: '#027ed8',
  blue_600: '#006ab7',
  blue_700: '#015493',
  blue_800: '#003e70',
  blue_900: '#002b51',
  blue_1000: '#001a35',

  gray_0: '#ffffff',
  gray_50: '#fafafa',
  gray_75: '#f5f5f5',
  gray_100: '#eeeeee',
  gray_200: '#e2e2e2',
  gray_300: '#cccccc',
  gray_400: '#bbbbbb',
  gray_500: '#525252',
  gray_600: '#474747',
  gray_700: '#3a3a3a',
  gray_800: '#2b2b2b',
  gray_900: '#212121',
  gray_1000: '#171717',

  green_25: '#f2fef4',
  green_50: '#e7fbea',
  green_75: '#d7f7dc',
  green_100: '#c4f0cc',
  green_200: '#9fe0ac',
  green_300: '#71c885',
  green_400: '#25984d',
  green_500: '#00823a',
  green_600: '#007132',
  green_700: '#005e28',
  green_800: '#00481c',
  green_900: '#023313',
  green_1000: '#001f09',

  orange_25: '#fef9f6',
  orange_50: '#fff2e9',
  orange_75: '#fee8da',
  orange_100: '#fedbc4',
  orange_200: '#fec097',
  orange_300: '#fba05e',
  orange_400: '#e87f25',
  orange_500: '#bb6003',
  orange_600: '#9d4f01',
  orange_700: '#7e3f02',
  orange_800: '#602d00',
  orange_900: '#441e00',
  orange_1000: '#2d1100',

  red_25: '#fef9f8',
  red_50: '#fef1f0',
  red_75: '#fee7e4',
  red_100: '#fed9d4',
  red_200: '#ffb0a7',
  red_300: '#ff8178',
  red_400: '#d53233',
  red_500: '#c51d24',
  red_600: '#ae151d',
  red_700: '#901117',
  red_800: '#6f0e11',
  red_900: '#4f0a0b',
  red_1000: '#330404',

  yellow_25: '#fffaf0',
  yellow_50: '#fef5e0',
  yellow_75: '#fcedcb',
  yellow_100: '#fbe6b5',
  yellow_200: '#f6d88f',
  yellow_300: '#f0c964',
  yellow_400: '#e6b731',
  yellow_500: '#bc9205',
  yellow_600: '#927105',
  yellow_700: '#715700',
  yellow_800: '#533f00',
  yellow_900: '#3b2b00',
  yellow_1000: '#241900',

  opacity_black_1_0: '#0a0a0a00',
  opacity_black_1_2: '#0a0a0a05',
  opacity_black_1_4: '#0a0a0a0a',
  opacity_black_1_8: '#0a0a0a14',
  opacity_black_1_15: '#0a0a0a26',
  opacity_black_1_20: '#0a0a0a33',
  opacity_black_1_25: '#0a0a0a40',
  opacity_black_1_50: '#0a0a0a80',
  opacity_black_1_70: '#0a0a0ab3',
  opacity_black_1_80: '#0a0a0acc',
  opacity_black_1_90: '#0a0a0ae6',
  opacity_black_1_95: '#0a0a0af2',

  opacity_white_0_0: '#ffffff00',
  opacity_white_0_2: '#ffffff05',
  opacity_white_0_4: '#ffffff0a',
  opacity_white_0_8: '#ffffff14',
  opacity_white_0_15: '#ffffff26',
  opacity_white_0_20: '#ffffff33',
  opacity_white_0_25: '#ffffff40',
  opacity_white_0_50: '#ffffff80',
  opacity_white_0_70: '#ffffffb3',
  opacity_white_0_80: '#ffffffcc',
  opacity_white_0_90: '#ffffffe6',
  opacity_white_0_95: '#fffffff2',
} as const;

const MEASURES = {
  radius_4: '4px',
  radius_8: '8px',
  radius_12: '12px',
  radius_16: '16px',
  radius_20: '20px',
  radius_24: '24px',
  radius_32: '32px',
  radius_full: '999px',

  spacing_0: '0px',
  spacing_2: '2px',
  spacing_4: '4px',
  spacing_6: '6px',
  spacing_8: '8px',
  spacing_12: '12px',
  spacing_16: '16px',
  spacing_20: '20px',
  spacing_24: '24px',
  spacing_32: '32px',
  spacing_40: '40px',
  spacing_48: '48px',
  spacing_64: '64px',
  spacing_90: '90px',
  spacing_128: '128px',

  line_height_16: '16px',
  line_height_18: '18px',
  line_height_20: '20px',
  line_height_22: '22px',
  line_height_26: '26px',
  line_height_28: '28px',
  line_height_36: '36px',
  line_height_40: '40px',

  size_12: '12px',
  size_14: '14px',
  size_16: '16px',
  size_20: '20px',
  size_24: '24px',
  size_32: '32px',
  size_40: '40px',
  size_48: '48px',
  size_64: '64px',

  weight_regular: '400',
  weight_medium: '500',
} as const;

type ColourStep = keyof typeof COLOURS;
type Literal = `#${string}`;
type Pair = readonly [light: ColourStep | Literal, dark: ColourStep | Literal];

/**
 * What a colour is for, in the light and in the dark theme. Text keeps a contrast of 4.5 to 1 on the surfaces that
 * carry it (`tokens.test.ts`); the two quietest greys lie between two steps of the ramp for that reason.
 */
const SEMANTIC = {
  bg_default_primary: ['gray_0', 'gray_1000'],
  bg_default_secondary: ['gray_50', 'gray_900'],
  bg_default_tertiary: ['gray_75', 'gray_800'],
  bg_default_primary_elevated: ['gray_0', 'gray_900'],
  bg_default_secondary_elevated: ['gray_0', 'gray_800'],
  bg_default_tertiary_elevated: ['gray_50', 'gray_800'],
  bg_grouped_primary: ['gray_75', 'gray_1000'],
  bg_grouped_secondary: ['gray_0', 'gray_900'],
  bg_grouped_tertiary: ['gray_75', 'gray_800'],
  bg_grouped_primary_elevated: ['gray_50', 'gray_900'],
  bg_grouped_secondary_elevated: ['gray_0', 'gray_800'],
  bg_grouped_tertiary_elevated: ['gray_75', 'gray_800'],

  bg_interaction_accent_default: ['blue_50', 'blue_900'],
  bg_interaction_accent_hover: ['blue_75', 'blue_800'],
  bg_interaction_accent_inactive: ['blue_25', 'blue_1000'],
  bg_interaction_accent_press: ['blue_100', 'blue_800'],
  bg_interaction_accent_focus_blue: ['blue_400', 'blue_400'],
  bg_interaction_accent_focus_highlight: ['blue_100', 'blue_800'],
  bg_interaction_danger_primary_default: ['red_400', 'red_500'],
  bg_interaction_danger_primary_hover: ['red_500', 'red_600'],
  bg_interaction_danger_primary_inactive: ['red_200', 'red_800'],
  bg_interaction_danger_primary_press: ['red_600', 'red_700'],
  bg_interaction_danger_secondary_default: ['red_50', '#ff81781f'],
  bg_interaction_danger_secondary_hover: ['red_75', '#ff817833'],
  bg_interaction_danger_secondary_inactive: ['red_25', '#ff817814'],
  bg_interaction_danger_secondary_press: ['red_100', '#ff817840'],
  bg_interaction_positive_default: ['green_500', 'green_500'],
  bg_interaction_positive_hover: ['green_600', 'green_600'],
  bg_interaction_positive_inactive: ['green_200', 'green_800'],
  bg_interaction_positive_press: ['green_700', 'green_700'],
  bg_interaction_warning_default: ['orange_400', 'orange_400'],
  bg_interaction_warning_hover: ['orange_300', 'orange_300'],
  bg_interaction_warning_inactive: ['orange_100', 'orange_800'],
  bg_interaction_warning_press: ['orange_400', 'orange_400'],
  bg_interaction_primary_default: ['gray_1000', 'gray_0'],
  bg_interaction_primary_hover: ['gray_800', 'gray_100'],
  bg_interaction_primary_inactive: ['gray_300', 'gray_700'],
  bg_interaction_primary_press: ['gray_700', 'gray_200'],
  bg_interaction_primary_selected: ['gray_1000', 'gray_0'],
  bg_interaction_secondary_default: ['gray_100', 'gray_700'],
  bg_interaction_secondary_hover: ['gray_200', 'gray_600'],
  bg_interaction_secondary_inactive: ['gray_75', 'gray_800'],
  bg_interaction_secondary_press: ['gray_300', 'gray_600'],
  bg_interaction_secondary_selected: ['gray_200', 'gray_600'],
  bg_interaction_tertiary_default: ['gray_0', 'gray_800'],
  bg_interaction_tertiary_hover: ['opacity_black_1_4', 'opacity_white_0_8'],
  bg_interaction_tertiary_inactive: ['opacity_black_1_2', 'opacity_white_0_4'],
  bg_interaction_tertiary_press: ['opacity_black_1_15', 'opacity_white_0_20'],
  bg_interaction_tertiary_selected: ['opacity_black_1_8', 'opacity_white_0_15'],

  bg_status_blue: ['blue_50', '#68b3ff1f'],
  bg_status_error: ['red_50', '#ff81781f'],
  bg_status_positive: ['green_50', '#71c8851f'],
  bg_status_tag: ['gray_100', 'gray_700'],
  bg_status_warning: ['orange_50', '#fba05e1f'],

  border_accent: ['blue_600', 'blue_600'],
  border_default: ['opacity_black_1_8', 'opacity_white_0_8'],
  border_heavy: ['opacity_black_1_95', 'opacity_white_0_95'],
  border_light: ['opacity_black_1_4', 'opacity_white_0_4'],
  border_danger_default: ['red_200', 'red_700'],
  border_danger_hover: ['red_400', 'red_400'],
  border_danger_inactive: ['red_100', 'red_900'],
  border_danger_press: ['red_500', 'red_300'],
  border_tertiary_default: ['opacity_black_1_15', 'opacity_white_0_15'],
  border_tertiary_hover: ['opacity_black_1_25', 'opacity_white_0_25'],
  border_tertiary_inactive: ['opacity_black_1_8', 'opacity_white_0_8'],
  border_tertiary_press: ['opacity_black_1_50', 'opacity_white_0_50'],
  border_status_blue: ['blue_400', 'blue_400'],
  border_status_error: ['red_400', 'red_300'],
  border_status_success: ['green_400', 'green_300'],
  border_status_warning: ['orange_400', 'orange_300'],

  icon_default_accent: ['blue_400', 'blue_400'],
  icon_default_inverted: ['gray_0', 'gray_1000'],
  icon_default_inverted_static: ['gray_0', 'gray_0'],
  icon_default_primary: ['gray_1000', 'gray_100'],
  icon_default_secondary: ['gray_500', 'gray_400'],
  icon_default_tertiary: ['#767676', '#949494'],
  icon_default_quaternary: ['#8a8a8a', '#808080'],

  icon_interaction_accent_accent: ['blue_400', 'blue_500'],
  icon_interaction_accent_default: ['blue_500', 'blue_300'],
  icon_interaction_accent_hover: ['blue_600', 'blue_200'],
  icon_interaction_accent_inactive: ['opacity_black_1_8', 'opacity_white_0_8'],
  icon_interaction_accent_press: ['blue_700', 'blue_100'],
  icon_interaction_danger_primary_default: ['gray_0', 'gray_0'],
  icon_interaction_danger_primary_hover: ['gray_0', 'gray_0'],
  icon_interaction_danger_primary_inactive: ['red_50', 'red_300'],
  icon_interaction_danger_primary_press: ['gray_0', 'gray_0'],
  icon_interaction_danger_secondary_default: ['red_400', 'red_300'],
  icon_interaction_danger_secondary_hover: ['red_500', 'red_200'],
  icon_interaction_danger_secondary_inactive: ['red_200', 'red_800'],
  icon_interaction_danger_secondary_press: ['red_600', 'red_200'],
  icon_interaction_positive_primary_default: ['gray_0', 'gray_0'],
  icon_interaction_positive_primary_hover: ['gray_0', 'gray_0'],
  icon_interaction_positive_primary_inactive: ['green_50', 'green_300'],
  icon_interaction_positive_primary_press: ['gray_0', 'gray_0'],
  icon_interaction_positive_secondary_default: ['green_500', 'green_300'],
  icon_interaction_positive_secondary_hover: ['green_600', 'green_200'],
  icon_interaction_positive_secondary_inactive: ['green_200', 'green_800'],
  icon_interaction_positive_secondary_press: ['green_700', 'green_200'],
  icon_interaction_warning_primary_default: ['gray_1000', 'gray_1000'],
  icon_interaction_warning_primary_hover: ['gray_1000', 'gray_1000'],
  icon_interaction_warning_primary_inactive: ['gray_500', 'gray_400'],
  icon_interaction_warning_primary_press: ['gray_1000', 'gray_1000'],
  icon_interaction_warning_secondary_default: ['orange_500', 'orange_300'],
  icon_interaction_warning_secondary_hover: ['orange_600', 'orange_200'],
  icon_interaction_warning_secondary_inactive: ['orange_200', 'orange_800'],
  icon_interaction_warning_secondary_press: ['orange_700', 'orange_200'],
  icon_interaction_primary_default: ['gray_0', 'gray_1000'],
  icon_interaction_primary_hover: ['gray_0', 'gray_1000'],
  icon_interaction_primary_inactive: ['gray_50', 'gray_400'],
  icon_interaction_primary_press: ['gray_0', 'gray_1000'],
  icon_interaction_primary_selected: ['gray_0', 'gray_1000'],
  icon_interaction_secondary_default: ['gray_1000', 'gray_50'],
  icon_interaction_secondary_hover: ['gray_1000', 'gray_50'],
  icon_interaction_secondary_inactive: ['gray_400', 'gray_500'],
  icon_interaction_secondary_press: ['gray_1000', 'gray_50'],
  icon_interaction_secondary_selected: ['gray_1000', 'gray_50'],
  icon_interaction_tertiary_default: ['gray_500', 'gray_400'],
  icon_interaction_tertiary_hover: ['gray_1000', 'gray_100'],
  icon_interaction_tertiary_inactive: ['gray_400', 'gray_500'],
  icon_interaction_tertiary_press: ['gray_1000', 'gray_100'],
  icon_interaction_tertiary_selected: ['gray_1000', 'gray_100'],

  icon_status_error: ['red_400', 'red_300'],
  icon_status_success: ['green_400', 'green_300'],
  icon_status_warning: ['orange_400', 'orange_300'],

  text_default_accent: ['blue_600', 'blue_300'],
  text_default_inverted: ['gray_0', 'gray_1000'],
  text_default_inverted_static: ['gray_0', 'gray_0'],
  text_default_primary: ['gray_1000', 'gray_100'],
  text_default_secondary: ['gray_500', 'gray_400'],
  text_default_tertiary: ['#616161', '#a1a1a1'],
  text_default_quaternary: ['#6a6a6a', '#979797'],

  text_label_accent_default: ['blue_600', 'blue_300'],
  text_label_accent_hover: ['blue_700', 'blue_200'],
  text_label_accent_inactive: ['blue_200', 'blue_800'],
  text_label_accent_press: ['blue_800', 'blue_200'],
  text_label_danger_primary_default: ['gray_0', 'gray_0'],
  text_label_danger_primary_hover: ['gray_0', 'gray_0'],
  text_label_danger_primary_inactive: ['gray_0', 'red_300'],
  text_label_danger_primary_press: ['gray_0', 'gray_0'],
  text_label_danger_secondary_default: ['red_500', 'red_300'],
  text_label_danger_secondary_hover: ['red_600', 'red_200'],
  text_label_danger_secondary_inactive: ['red_200', 'red_800'],
  text_label_danger_secondary_press: ['red_700', 'red_200'],
  text_label_positive_primary_default: ['gray_0', 'gray_0'],
  text_label_positive_primary_hover: ['gray_0', 'gray_0'],
  text_label_positive_primary_inactive: ['gray_0', 'green_300'],
  text_label_positive_primary_press: ['gray_0', 'gray_0'],
  text_label_positive_secondary_default: ['green_600', 'green_300'],
  text_label_positive_secondary_hover: ['green_700', 'green_200'],
  text_label_positive_secondary_inactive: ['green_200', 'green_800'],
  text_label_positive_secondary_press: ['green_800', 'green_200'],
  text_label_warning_primary_default: ['gray_1000', 'gray_1000'],
  text_label_warning_primary_hover: ['gray_1000', 'gray_1000'],
  text_label_warning_primary_inactive: ['gray_500', 'gray_400'],
  text_label_warning_primary_press: ['gray_1000', 'gray_1000'],
  text_label_warning_secondary_default: ['orange_600', 'orange_300'],
  text_label_warning_secondary_hover: ['orange_700', 'orange_200'],
  text_label_warning_secondary_inactive: ['orange_200', 'orange_800'],
  text_label_warning_secondary_press: ['orange_800', 'orange_200'],
  text_label_primary_default: ['gray_0', 'gray_1000'],
  text_label_primary_hover: ['gray_0', 'gray_1000'],
  text_label_primary_inactive: ['gray_0', 'gray_400'],
  text_label_primary_press: ['gray_0', 'gray_1000'],
  text_label_primary_selected: ['gray_0', 'gray_1000'],
  text_label_secondary_default: ['gray_1000', 'gray_50'],
  text_label_secondary_hover: ['gray_1000', 'gray_50'],
  text_label_secondary_inactive: ['gray_400', 'gray_500'],
  text_label_secondary_press: ['gray_1000', 'gray_50'],
  text_label_secondary_selected: ['gray_1000', 'gray_50'],
  text_label_tertiary_default: ['gray_500', 'gray_400'],
  text_label_tertiary_hover: ['gray_1000', 'gray_100'],
  text_label_tertiary_inactive: ['gray_400', 'gray_500'],
  text_label_tertiary_press: ['gray_1000', 'gray_100'],
  text_label_tertiary_selected: ['gray_1000', 'gray_100'],

  text_status_blue: ['blue_600', 'blue_300'],
  text_status_error: ['red_500', 'red_300'],
  text_status_success: ['green_600', 'green_300'],
  text_status_warning: ['orange_600', 'orange_300'],

  // A terminal is dark in both themes.
  terminal_ground: ['#1a1a1a', '#1a1a1a'],
  terminal_prompt: ['#63c563', '#63c563'],
  terminal_command: ['#00c200', '#00c200'],
  terminal_output: ['#dcdcdc', '#dcdcdc'],
  terminal_error: ['#ff5f5f', '#ff5f5f'],

  shadow_default: ['opacity_black_1_8', 'opacity_black_1_50'],
  utility_blanket: ['#000000b3', '#000000b3'],
  utility_overlay: ['#00000066', '#00000066'],
  utility_popover: ['opacity_black_1_90', 'opacity_white_0_90'],
  utility_scrim: ['#ffffff80', '#00000080'],
  utility_scrollbar: ['opacity_black_1_15', 'opacity_white_0_15'],
  utility_tootip: ['opacity_black_1_90', 'opacity_white_0_90'],
} as const satisfies Record<string, Pair>;

export type SemanticToken = keyof typeof SEMANTIC;
export type PrimitiveToken = ColourStep | keyof typeof MEASURES;

const isStep = (value: string): value is ColourStep => value in COLOURS;
const semanticNames = Object.keys(SEMANTIC) as SemanticToken[];

function semanticValue(name: SemanticToken, theme: ThemeName) {
  return SEMANTIC[name][theme === 'light' ? 0 : 1];
}

/** The plain colour behind a token, for code that cannot read style variables (drawings, editors, the control theme). */
export function tokenColour(name: SemanticToken, theme: ThemeName): string {
  const value = semanticValue(name, theme);
  return isStep(value) ? COLOURS[value] : value;
}

function semanticSet(theme: ThemeName) {
  const entries = semanticNames.map((name) => {
    const value = semanticValue(name, theme);
    return [name, isStep(value) ? `var(--${value})` : value] as const;
  });
  return Object.fromEntries(entries) as Readonly<Record<SemanticToken, string>>;
}

export const designTokens = {
  primitives: { ...COLOURS, ...MEASURES } as Readonly<Record<PrimitiveToken, string>>,
  light: semanticSet('light'),
  dark: semanticSet('dark'),
};

export const CODE_FONT = "ui-monospace, 'SF Mono', Menlo, Consolas, 'Liberation Mono', monospace";

/** What is the same in both themes and no token; published beside them. */
const FIXED = {
  screen: '100vh',
  // macOS and Windows have an interface font; elsewhere the default may be anything, so the pages bring their own.
  font_family:
    "-apple-system, BlinkMacSystemFont, 'Segoe UI', 'Inter Variable', 'PingFang SC', 'Microsoft YaHei', " +
    "'Noto Sans CJK SC', system-ui, sans-serif",
  code_font: CODE_FONT,
  required_mark: '#ff4d4f',
  image_ground: '#e5e7eb',
  quiet_cross: '#adadad',
} as const;

/** Names of all tokens, without the two hyphens of their style variables. */
export const TOKEN_NAMES: readonly string[] = [
  ...Object.keys(designTokens.primitives),
  ...semanticNames,
  ...Object.keys(FIXED),
];

function declarations(tokens: Readonly<Record<string, string>>) {
  return Object.entries(tokens)
    .map(([name, value]) => `--${name}:${value}`)
    .join(';');
}

/** The style sheet that publishes the tokens; the class on the root element picks the theme. */
export function tokenStyleSheet(): string {
  const { primitives, light, dark } = designTokens;
  return `:root{${declarations({ ...primitives, ...FIXED, ...light })}}:root.dark{${declarations(dark)}}`;
}
