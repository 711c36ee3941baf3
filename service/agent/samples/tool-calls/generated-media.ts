import type { SampleRows } from './sample-row.ts';

const PROMPT = 'The old harbour at high tide, in the evening';

export const generatedMedia: SampleRows = (origin) => {
  const [picture, other] = [`${origin}/samples/evening.svg`, `${origin}/samples/morning.svg`];
  const requests = [{ prompt: PROMPT, output_file: 'images/evening.png' }];
  return [
    {
      names: ['gen_images'],
      types: ['GenImages'],
      args: { image_requests: requests },
      result: { succ: [JSON.stringify({ output_file: 'images/evening.png', url: picture })] },
      shows: PROMPT,
    },
    {
      names: ['image_synthesize'],
      args: { requests },
      result: { success: [{ output_file: 'images/evening.png', output_url: picture }] },
      shows: PROMPT,
    },
    {
      types: ['ImageGenerate'],
      args: { prompt: PROMPT, output_file: 'images/evening.png' },
      result: { image_url: picture },
      shows: PROMPT,
    },
    {
      names: ['edit_images'],
      types: ['EditImage'],
      args: { image_edit_items: [{ base_image_file: picture, prompt: 'Add a ferry' }] },
      result: { image_edit_items: [{ base_image_file: picture, url: other, prompt: 'Add a ferry' }] },
      shows: 'Add a ferry',
    },
    {
      types: ['ProcessImages'],
      args: {
        requests: [
          { prompt: 'Make it brighter', input_urls: [picture], output_file: 'images/bright.png' },
          { prompt: 'Count the boats', input_urls: [other] },
          { prompt: 'Cut the sky away', input_urls: [other], output_file: 'images/no-sky.png' },
        ],
      },
      result: {
        success: [
          { output_file: 'images/bright.png', input_source: picture, output_url: other, has_image_output: true },
          { input_source: other, has_image_output: false, text_response: 'There are **three** boats.' },
        ],
        failed: [{ output_file: 'images/no-sky.png', error_msg: 'There is no sky in this picture' }],
      },
      shows: 'There is no sky in this picture',
    },
    {
      types: ['BatchTextToVideo', 'BatchImageToVideo'],
      args: { prompt_list: JSON.stringify([{ prompt: PROMPT }]) },
      result: { succ: [JSON.stringify({ url: `${origin}/samples/evening.webm` })] },
      shows: 'evening.webm',
    },
  ];
};
