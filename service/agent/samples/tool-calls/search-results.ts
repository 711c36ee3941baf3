import type { SampleRows } from './sample-row.ts';

const FINDING = 'The ferry needs two metres of water, so it waits at low tide.';
const SUMMARY = 'The price list is from May: a night costs 24 euros.';

export const searchResults: SampleRows = (origin) => {
  const page = `${origin}/sites/tide-tables`;
  const pictures = ['evening', 'morning', 'ferry'].map((name) => ({
    title: `Old harbour, ${name}`,
    imageUrl: `${origin}/samples/${name}.svg`,
    url: `${origin}/sites/harbour-town`,
  }));
  const extraction = { content: `\`\`\`json\n${JSON.stringify({ extracted_information: FINDING })}\n\`\`\`` };
  return [
    {
      names: ['batch_web_search'],
      types: ['BatchSearchGoogle'],
      args: { queries: ['tide table old harbour', 'ferry at low tide'] },
      result: {
        data: [
          {
            query: 'tide table old harbour',
            formatted_content: [{ title: 'Tide tables for beginners', link: page, snippet: FINDING }],
          },
          {
            query: 'ferry at low tide',
            formatted_content: [
              { title: 'The harbour town', url: `${origin}/sites/harbour-town`, description: 'Fish market and pier.' },
            ],
          },
        ],
      },
      shows: 'Tide tables for beginners',
    },
    {
      names: ['image_reverse_search', 'images_search_and_download'],
      types: ['BatchImageSearch'],
      args: { queries: ['old harbour'] },
      result: { data: [{ query: 'old harbour', formatted_content: pictures }] },
      shows: 'Old harbour, morning',
    },
    {
      names: ['extract_content_from_websites'],
      types: ['ExtractContentFromWebsites', 'WebExtraction'],
      args: { tasks: [{ id: '1', url: page, prompt: 'What does the ferry need?' }] },
      result: { extraction_results: { [page]: JSON.stringify(extraction) } },
      shows: FINDING,
    },
    { types: ['ExtractContent'], args: { url: page }, result: { text: FINDING }, shows: FINDING },
    {
      names: ['extract_pdfs_key_info', 'extract_pdfs_full_content'],
      types: ['ExtractPdfsKeyInfo', 'ExtractPdfsFullContent'],
      args: { pdf_requests: [{ pdf_path: '/workspace/price-list.pdf', prompt: 'What does a night cost?' }] },
      result: { success_pdfs: [{ pdf_path: '/workspace/price-list.pdf', key_info: SUMMARY }] },
      shows: 'price-list.pdf',
    },
    {
      types: ['ExtractPdf'],
      args: { pdf_path: '/workspace/price-list.pdf' },
      result: { text: SUMMARY },
      shows: SUMMARY,
    },
    {
      names: ['look_picture', 'images_understand', 'audios_understand', 'listen_audio', 'videos_understand'],
      types: ['ReadImages', 'UnderstandImages', 'ReadAudios', 'UnderstandAudios', 'VideosRead', 'VideosUnderstand'],
      args: { file_path: '/workspace/harbour.png', prompt: 'How many boats are there?' },
      result: { answer: 'Three boats lie at the north quay.' },
      shows: 'Three boats lie at the north quay.',
    },
  ];
};
