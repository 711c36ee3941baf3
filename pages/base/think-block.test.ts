import { expect, test } from 'vitest';
import { getThinkDurationSeconds, hasThinkBlock, withThinkBlock } from './think-block.ts';

test('the reasoning stands in front of the answer, escaped, and replaces what the answer held of it', () => {
  const text = withThinkBlock({
    msg_id: 1,
    msg_content: '<think>old\nthought</think>answer<think half',
    thinking_content: 'a<b</think>',
    thinking_duration_ms: 1,
    extra_info: { thinking_duration_ms: 1234 },
  });
  expect(text).toBe('\n<think duration="1234" >\na&lt;b&lt;/think&gt;\n\n</think>\n\nanswer<think half');
  expect(hasThinkBlock(text)).toBe(true);
  expect(getThinkDurationSeconds(text)).toBe('1.23');
});

test('without reasoning the content stays, without an id there is nothing', () => {
  expect(withThinkBlock({ msg_id: 1, msg_content: '<think>x</think>' })).toBe('<think>x</think>');
  expect(withThinkBlock({ msg_content: 'x', thinking_content: 'y' })).toBe('');
});

test('unfinished reasoning has no duration', () => {
  const text = withThinkBlock({ msg_id: 1, extra_info: { thinking_content: 'hm' } });
  expect(text).toContain('duration="0"');
  expect(getThinkDurationSeconds(text)).toBeUndefined();
  expect(hasThinkBlock('<think>never closed')).toBe(false);
});

test('an answer that grows reads as if it had come at once', () => {
  const content = `  Words, ${'and more words, '.repeat(5)}a <think duration="1">thought</think> and <b>bold</b>.  \n\nThe end`;
  const states = Array.from(content, (_, length) => ({
    msg_id: 1,
    thinking_content: 'why?',
    msg_content: content.slice(0, length + 1),
  }));
  const other = { msg_id: 2, thinking_content: 'how?', msg_content: 'So.' };
  const atOnce = states.map((state) => {
    withThinkBlock(other);
    return withThinkBlock(state);
  });
  expect(states.map(withThinkBlock)).toEqual(atOnce);
});
