import { expect, test } from 'vitest';
import { designTokens, tokenColour, type SemanticToken, type ThemeName } from './tokens.ts';

type Channels = readonly [red: number, green: number, blue: number, alpha: number];

function channels(hex: string): Channels {
  const part = (at: number) => Number.parseInt(hex.slice(at, at + 2) || 'ff', 16);
  return [part(1), part(3), part(5), part(7) / 255];
}

/** A colour as it looks over an opaque ground. */
function over(colour: Channels, ground: Channels): Channels {
  const mix = (at: 0 | 1 | 2) => colour[at] * colour[3] + ground[at] * (1 - colour[3]);
  return [mix(0), mix(1), mix(2), 1];
}

function luminance([red, green, blue]: Channels) {
  const linear = (value: number) => (value <= 10.3 ? value / 255 / 12.92 : ((value / 255 + 0.055) / 1.055) ** 2.4);
  return 0.2126 * linear(red) + 0.7152 * linear(green) + 0.0722 * linear(blue);
}

function contrast(text: SemanticToken, surface: SemanticToken, theme: ThemeName, ground: SemanticToken) {
  const behind = over(channels(tokenColour(surface, theme)), channels(tokenColour(ground, theme)));
  const front = over(channels(tokenColour(text, theme)), behind);
  const [light = 0, dark = 0] = [luminance(front), luminance(behind)].toSorted((a, b) => b - a);
  return (light + 0.05) / (dark + 0.05);
}

const names = Object.keys(designTokens.light) as SemanticToken[];
const surfaces = names.filter((name) => /^bg_(default|grouped)_/.test(name));
const roles = ['danger_primary', 'danger_secondary', 'primary', 'secondary', 'tertiary'] as const;

/** Text tokens, and the surfaces that carry them. */
const cases: [texts: readonly SemanticToken[], surfaces: readonly SemanticToken[]][] = [
  [names.filter((name) => /^text_(default_(?!inverted)|status_)/.test(name)), surfaces],
  [
    names.filter((name) => /^text_label_(accent|tertiary|\w+_secondary)_(default|hover|press|selected)$/.test(name)),
    surfaces,
  ],
  // A chosen row, a letter disc, a row under the pointer.
  [
    ['text_default_primary', 'text_default_secondary'],
    ['bg_interaction_tertiary_selected', 'bg_interaction_secondary_default'],
  ],
  [['text_default_primary', 'text_default_secondary', 'text_status_error'], ['bg_interaction_tertiary_hover']],
  ...roles.flatMap((role) =>
    (['default', 'hover', 'press'] as const).map((state): [SemanticToken[], SemanticToken[]] => [
      [`text_label_${role}_${state}`],
      [`bg_interaction_${role}_${state}`],
    ]),
  ),
  [['text_label_accent_default'], ['bg_interaction_accent_default', 'bg_interaction_accent_hover']],
  [['text_label_positive_primary_default'], ['bg_interaction_positive_default', 'bg_interaction_positive_hover']],
  [['text_label_warning_primary_default'], ['bg_interaction_warning_default', 'bg_interaction_warning_hover']],
  [['text_default_accent', 'text_status_blue'], ['bg_status_blue']],
  [['text_status_error'], ['bg_status_error']],
  [['text_status_success'], ['bg_status_positive']],
  [['text_status_warning'], ['bg_status_warning']],
  [['text_default_primary', 'text_default_secondary'], ['bg_status_tag']],
  [['text_default_inverted'], ['utility_popover', 'utility_tootip', 'text_default_tertiary']],
  [['text_default_inverted_static'], ['border_accent', 'bg_interaction_danger_primary_default']],
];

for (const theme of ['light', 'dark'] as const) {
  test(`text can be read on its surfaces in the ${theme} theme`, () => {
    const faint: string[] = [];
    for (const [texts, carriers] of cases) {
      for (const text of texts) {
        for (const surface of carriers) {
          const grounds = ['bg_grouped_secondary', 'bg_grouped_secondary_elevated'] as const;
          const ratio = Math.min(...grounds.map((ground) => contrast(text, surface, theme, ground)));
          if (ratio < 4.5) faint.push(`${text} on ${surface}: ${ratio.toFixed(2)}`);
        }
      }
    }
    expect(faint).toEqual([]);
  });
}

test('every token has a value that the style sheets can use', () => {
  const { primitives, light, dark } = designTokens;
  for (const value of [...Object.values(light), ...Object.values(dark)]) {
    const [, step] = /^var\(--(\w+)\)$/.exec(value) ?? [];
    expect(step ? step in primitives : /^#[\da-f]{6,8}$/.test(value), value).toBe(true);
  }
});
