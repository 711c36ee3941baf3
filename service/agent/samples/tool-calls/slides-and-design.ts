import type { SampleRows } from './sample-row.ts';

const STYLE = '## Colours\n\nSea green for titles, sand for the ground.';

export const slidesAndDesign: SampleRows = (origin) => [
  {
    types: ['PPTGenBatch'],
    args: {
      slides: ['The harbour', 'The tides', 'The prices'].map((title, place) => ({
        prompt: `**${title}**: one picture, and one sentence below it`,
        output_path: `slides/${place + 1}.html`,
      })),
    },
    result: {
      slides: [
        { success: true, preview_url: `${origin}/samples/ferry.svg` },
        { success: false, error_message: 'The picture could not be drawn' },
      ],
    },
    shows: 'The picture could not be drawn',
  },
  {
    types: ['PPTGen'],
    args: { ppt_build_prompt: 'Three slides about the old harbour' },
    result: {},
    shows: 'Three slides about the old harbour',
  },
  {
    types: ['PPTExport'],
    args: { ppt_html_files: ['slides/1.html', 'slides/2.html'] },
    result: { ppt_html: `${origin}/sites/harbour-town` },
    shows: 'slides/2.html',
  },
  {
    types: ['PPTStyleGuide', 'WebStyleGuide'],
    args: { style: 'maritime' },
    result: { content: STYLE },
    shows: 'Sea green for titles',
  },
  {
    names: ['lightning_ui_design'],
    args: { user_requirement: 'A page for the harbour' },
    result: { design_specification: STYLE },
    shows: 'Sea green for titles',
  },
  {
    types: ['BuildWebSite'],
    args: { task_prompt: 'Build a page with the **tides** of this week' },
    result: {},
    shows: 'tides',
  },
];
