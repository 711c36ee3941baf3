import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { ChatIdProvider } from '../ChatIdProvider.tsx';
import { MessageMarkdown } from './MessageMarkdown.tsx';

const columns = Array.from({ length: 9 }, (_, index) => `Quarter ${index + 1}`);
const row = (cells: readonly string[]) => `| ${cells.join(' | ')} |`;

/** What single elements look like in their less common states. */
const states: readonly [name: string, text: string, isStreaming?: boolean][] = [
  ['the agent thinks', '<think>\nThe ferry runs every hour, so the museum fits in *before* lunch', true],
  ['a page as a card', '```html\n<!DOCTYPE html>\n<title>Harbour</title>\n```'],
  ['a wide table', [row(columns), row(columns.map(() => '---')), row(columns.map(() => '1,250.00 €'))].join('\n')],
  ['quotes', '> The sea is calm.\n>\n> > So is the harbour.\n>\n> - and the town'],
  ['a picture that cannot be shown', 'Before ![The bay](missing/bay.png) after'],
  ['a formula with a mistake', 'Here $\\frac{1}{$ and\n\n$$\n\\sum_{i=1}^{n} i = \\frac{n(n+1)}{2}\n$$'],
  [
    'keys, marks and small print',
    'Press <kbd>Ctrl</kbd> <kbd>K</kbd>; H<sub>2</sub>O, x<sup>2</sup>, ~~gone~~, `Array<string>`',
  ],
  [
    'code without a language',
    '```\nharbour-town/\n├── plans/\n│   └── rides.py\n└── a-very-long-file-name-that-has-to-be-broken-somewhere-because-it-does-not-fit.md\n```',
  ],
  ['code in a list', '1. Install it:\n\n   ```sh\n   npm install --global harbour # once\n   ```\n\n2. Start it.'],
  ['headings', '# One\n\ntext\n\n## Two\n\ntext\n\n### Three\n\ntext\n\n#### Four\n\ntext'],
];

export default function MessageElementsDemo() {
  return (
    <ChatIdProvider chatId={7} folder="/home/robin" openHtmlPage={() => {}}>
      <DemoStates>
        {states.map(([name, text, isStreaming], index) => (
          <DemoState key={name} name={name}>
            <div style={{ width: 500 }}>
              <MessageMarkdown msg_id={index} isStreaming={isStreaming}>
                {text}
              </MessageMarkdown>
            </div>
          </DemoState>
        ))}
      </DemoStates>
    </ChatIdProvider>
  );
}
