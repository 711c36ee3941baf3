import { expect, test } from 'vitest';
import { ModelType } from '#contract/records/chat.ts';
import { toFormData, withDefaults } from '../draft-form.ts';
import { wayOut } from './way-out.ts';

const AUTO = { model_type: ModelType.Auto, display_name: 'Auto' };
const empty = toFormData({}, {});
const complete = { ...empty, name: 'Clerk', description: 'Files things' };
const loaded = { isLoaded: true, isTalkLoaded: true, hasTalked: false, first: empty };

const cases: [situation: string, leaving: Partial<Parameters<typeof wayOut>[0]>, way: ReturnType<typeof wayOut>][] = [
  ['a new draft that nobody touched', {}, 'delete'],
  ['a new draft whose messages did not load', { isTalkLoaded: false }, 'create-incomplete'],
  ['a new draft that was talked about', { hasTalked: true }, 'create-incomplete'],
  ['a draft that did not load', { isLoaded: false }, 'leave'],
  ['a complete draft after a reload of the page', { first: complete, now: complete }, 'publish'],
  ['an expert that nobody changed', { isEditMode: true, first: complete, now: complete }, 'leave'],
  ['an expert that was changed', { isEditMode: true, now: complete }, 'publish'],
  ['an expert that has lost its description', { isEditMode: true, first: complete }, 'edit-incomplete'],
];
test.each(cases)('leaving %s', (_situation, leaving, way) => {
  const { now = empty, ...others } = leaving;
  expect(wayOut({ isEditMode: false, ...loaded, ...others, now: withDefaults(now, AUTO) })).toBe(way);
});
